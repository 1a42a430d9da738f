/*
 * Loads a broker's company details and plans, lets the visitor pick a kind of vehicle and a plan,
 * and passes the choice to the signup. On start it enters the signup first, then requests the
 * company and the plans side by side. Prices are computed from the loaded plans and the chosen
 * vehicle, so another kind needs no request. Submitting the form loads the chosen membership into
 * the signup and, if that succeeds, opens the `select` page of the programme.
 */
import { Component, computed, DestroyRef, inject, input, OnInit, signal, viewChild } from '@angular/core';
import { disabled, form, FormField, FormRoot, required } from '@angular/forms/signals';
import { MatButton } from '@angular/material/button';
import { MatError } from '@angular/material/form-field';
import { ActivatedRoute, Router } from '@angular/router';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { replyOf } from '../../core/requests/reply-of';
import { ErrorComponent } from '../../shared/errors/error.component';
import { TryAgainComponent } from '../../shared/errors/try-again.component';
import { ErrorsAfterSubmitDirective } from '../../shared/forms/errors-after-submit.directive';
import { describePage } from '../../shared/page-description';
import { MoneyPipe } from '../../shared/pipes/money.pipe';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import type { BrokerRouteData, PricingPlan } from '../membership/membership';
import { planPrice, plansInOrder } from '../membership/membership-summary';
import { MembershipService } from '../membership/membership.service';
import { BrokerHeroComponent } from '../signup/broker-hero.component';
import { ContactLineComponent } from '../signup/contact-line.component';
import { PartnerSignup } from '../signup/partner-signup';
import { ServiceAreaComponent } from '../signup/service-area.component';

/** The page on which the customers of a broker choose a maintenance plan for their vehicle. */
@Component({
  selector: 'app-maintenance-welcome',
  imports: [
    BrokerHeroComponent,
    ContactLineComponent,
    ErrorComponent,
    ErrorsAfterSubmitDirective,
    FormField,
    FormRoot,
    MatButton,
    MatError,
    MoneyPipe,
    ServiceAreaComponent,
    TryAgainComponent,
    VidadiSpinnerComponent,
  ],
  templateUrl: './maintenance-welcome.component.html',
  styleUrl: './maintenance-welcome.component.scss',
})
export class MaintenanceWelcomeComponent implements OnInit {
  private readonly membershipService = inject(MembershipService);
  private readonly router = inject(Router);
  private readonly destroyRef = inject(DestroyRef);
  private readonly query = inject(ActivatedRoute).snapshot.queryParamMap;
  protected readonly signup = inject(PartnerSignup);

  readonly brokerId = input.required<BrokerRouteData['brokerId']>();
  readonly memberships = input.required<BrokerRouteData['memberships']>();

  /**
   * Holds at most one plan from each reply, always sorted.
   */
  private readonly plans = signal<readonly PricingPlan[]>([]);
  protected readonly isLoadingPlans = signal(false);
  /**
   * Both values are texts because they come from form controls. An empty text means that nothing
   * is chosen, which `required` rejects. The plan's code is turned into a text for the options and
   * back into a number for the request: 1005, "1005", 1005.
   */
  protected readonly planForm = form(
    signal({ vehicleType: '', membershipCode: '' }),
    (path) => {
      // Nothing can be changed after the press, since the next page shows the choice.
      disabled(path, { when: ({ state }) => state.submitting() });
      required(path.vehicleType);
      required(path.membershipCode);
    },
    { submission: { action: () => this.getMembershipInfo() } },
  );

  protected readonly errors = viewChild(ErrorsAfterSubmitDirective);

  /**
   * The value `suv` decides both the shown price and the vehicle count in the request, so it must
   * change in all these places together.
   */
  protected readonly vehicleTypes = [
    { value: 'sedan', name: 'Car' },
    { value: 'suv', name: 'Truck/SUV' },
  ];
  private readonly vehicleType = computed(() => this.planForm.vehicleType().value());
  /** The plans, with their prices once the kind of vehicle is known. */
  protected readonly offeredPlans = computed(() =>
    this.plans().map((plan) => ({
      code: String(plan.membershipCode),
      name: plan.name,
      price: this.vehicleType() ? planPrice(plan, this.vehicleType() === 'suv') : undefined,
    })),
  );

  constructor() {
    describePage('Vidadi - Vidadi Maintenance Program', 'Vidadi Maintenance Program', 'noindex, nofollow');
  }

  /**
   * The required inputs have no values yet in the constructor, so the work that needs them starts
   * here. The signup has to be entered first, because `getBroker` compares its reply with the
   * broker that is held there.
   */
  ngOnInit(): void {
    this.signup.enter(this.brokerId(), this.query.get('agentId'));
    void this.getBroker();
    void this.loadPlans();
  }

  protected async loadPlans(): Promise<void> {
    this.isLoadingPlans.set(true);
    // The requests run at the same time, and the loading state ends when the last of them is
    // answered.
    await Promise.all(this.memberships().map(({ code }) => this.getPricingPlans(code)));
    this.isLoadingPlans.set(false);
  }

  private async getBroker(): Promise<void> {
    // Kept from before the request. If the signup has moved on to another broker by the time of
    // the reply, the company is not shown there.
    const brokerId = this.brokerId();
    const { broker } = await replyOf(this.membershipService.getBroker({ brokerId }));
    if (broker && this.signup.choice().brokerId === brokerId) this.signup.showCompany(broker);
  }

  /** Loads the plan of a membership. If it can't be loaded, the membership is not offered. */
  private async getPricingPlans(membershipCode: number): Promise<void> {
    const request = { membershipCode, brokerId: this.brokerId() };
    // A reply without plans counts as an empty list and adds nothing.
    const { responseCode, plans = [] } = await replyOf(this.membershipService.getPricingPlans(request));
    // Replies come in any order, so each one is merged into the plans known so far and the whole
    // list is sorted again. Only the first plan of a reply is used.
    if (responseCode === RESPONSE_CODE.SUCCESS)
      this.plans.update((known) => plansInOrder([...known, ...plans.slice(0, 1)]));
  }

  private async getMembershipInfo(): Promise<void> {
    const isLarge = this.vehicleType() === 'suv';
    // Exactly one of the two counts is sent, and it is 1: a sedan gives `vehicleCount: 1`, an SUV
    // gives `largeVehicleCount: 1`.
    const request = {
      membershipCode: Number(this.planForm.membershipCode().value()),
      brokerId: this.brokerId(),
      ...(isLarge ? { largeVehicleCount: 1 } : { vehicleCount: 1 }),
    };
    const isKnown = await this.signup.load([request]);
    // A visitor who has left the page during the request must not be pulled to the next one.
    if (isKnown && !this.destroyRef.destroyed)
      await this.router.navigate([this.signup.programme.address, 'select']);
  }
}
