/*
 * Asks for the service whose product id the visit holds. A resource looks up its catalog entry,
 * and the result decides the view: no entry gives the picker, the diagnostic one a notice with
 * "Begin", and any other the shell with its questions. `complete` follows the same split. For the
 * shell it takes the finished service from the panel, hands it to the selection and then has the
 * chosen time verified.
 */
import { Component, computed, inject, resource, viewChild } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { ConstantsService } from '../../core/constants.service';
import { ErrorMatCardComponent } from '../../shared/errors/error-mat-card.component';
import { VidadiMessageComponent } from '../../shared/messages/vidadi-message.component';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import { BookingFlowCatalogService } from '../booking-flow-catalog.service';
import { servicesOf } from '../catalog/chosen-entries';
import { BookingFlow } from '../flow/booking-flow';
import { BookingStep, StepOutcome } from '../flow/booking-step';
import { BookingVisit } from '../flow/booking-visit';
import { JobRequestService } from '../job-request.service';
import { LandingPageService } from '../landing-page/landing-page.service';
import { ChosenTime } from '../schedule/chosen-time';
import { ServicePickerComponent } from '../services/service-picker/service-picker.component';
import { ServiceSelection } from '../services/service-selection';
import { ServiceShellComponent } from '../services/service-shell/service-shell.component';

/** The landing page's service with its questions. Without one the whole catalog is offered. */
@Component({
  selector: 'app-single-service',
  imports: [
    ErrorMatCardComponent,
    MatButton,
    ServicePickerComponent,
    ServiceShellComponent,
    VidadiMessageComponent,
    VidadiSpinnerComponent,
  ],
  template: `
    @if (serviceMessage) {
      <app-vidadi-message [message]="serviceMessage" />
    }
    @if (entry.isLoading()) {
      <app-vidadi-spinner />
    } @else if (entry.error()) {
      <app-error-mat-card
        [error]="{
          header: 'Oops!',
          message: 'We had a problem retrieving our services catalog. Please try again.',
        }"
      >
        <button matButton="outlined" type="button" (click)="entry.reload()">Try again</button>
      </app-error-mat-card>
    } @else if (!entry.value()) {
      <app-service-picker />
    } @else if (isDiagnostic()) {
      <div class="notice">
        <p>
          <strong>{{ entry.value()!.name }}</strong>
        </p>
        <p>{{ entry.value()!.service?.description }}</p>
        <button matButton="filled" type="button" (click)="begin()">Begin</button>
      </div>
    } @else {
      <app-service-shell [choice]="choice()!" />
    }
  `,
  providers: [ServiceSelection],
  host: { class: 'stack' },
})
export class SingleServiceStepComponent extends BookingStep {
  private readonly catalogService = inject(BookingFlowCatalogService);
  private readonly constantsService = inject(ConstantsService);
  private readonly selection = inject(ServiceSelection);
  private readonly chosenTime = inject(ChosenTime);
  private readonly cart = inject(JobRequestService);
  private readonly flow = inject(BookingFlow);
  private readonly visit = inject(BookingVisit);
  private readonly picker = viewChild(ServicePickerComponent);
  private readonly shell = viewChild(ServiceShellComponent);

  protected readonly serviceMessage = inject(LandingPageService).detail()?.serviceMessage;

  protected readonly entry = resource({
    // A resource stays idle while its params are undefined. Zero lets the loader run for a vehicle
    // without an id too, so the step gets beyond an empty view.
    params: () => this.cart.jobRequest().vehicle.id ?? 0,
    loader: async () => {
      const productId = this.visit.singleProductId();
      if (!productId) return null;
      const { vehicle } = this.cart.jobRequest();
      const catalog = await this.catalogService.getCatalog(this.catalogService.getCatalogParams(vehicle));
      // An error leads to the card with "Try again", whereas null would lead to the picker as if
      // no service had been asked for.
      if (!catalog) throw new Error('There is no catalog.');
      const isWanted = (one: { readonly productId?: number }) => one.productId === productId;
      // The id may belong to an option. Then the entry around it is returned, and `choice` passes
      // the id on so that the panel can preselect the option.
      return catalog.find((one) => isWanted(one) || one.options?.some(isWanted)) ?? null;
    },
  });
  protected readonly isDiagnostic = computed(() => {
    const { DIAGNOSTIC } = this.constantsService.getProductIdValue();
    // Without the first check, an undefined constant would match an entry that has no product id.
    return !!DIAGNOSTIC && this.entry.value()?.productId === DIAGNOSTIC;
  });
  protected readonly choice = computed(() => {
    const entry = this.entry.value();
    const { vehicle, services } = this.cart.jobRequest();
    const chosen = entry ? servicesOf(entry, services)[0] : undefined;
    // The panel prefers this id to the service in the cart. It is therefore left out once
    // something is chosen: if the link asked for option 7 and the customer took 9, coming back
    // shows 9.
    const selectedProductId = chosen ? undefined : (this.visit.singleProductId() ?? undefined);
    return entry && { entry, chosen, selectedProductId, vehicle };
  });

  async complete(): Promise<StepOutcome> {
    const picker = this.picker();
    // The picker is there only when there is no entry, and then it alone decides about the
    // outcome.
    if (picker) return picker.complete();
    const entry = this.entry.value();
    if (!entry) return false;
    // `begin` moves the flow on by itself and answers false, so the caller doesn't move it a
    // second time.
    if (this.isDiagnostic() && this.cart.checkedServices().length === 0) return this.begin();
    if (!this.isDiagnostic()) {
      // With answers missing, the panel shows them and returns null, and the step stays open. The
      // same happens while there is no shell yet.
      const service = this.shell()?.panel()?.complete();
      if (!service) return false;
      // Awaited so that the selection is done with the service before the time is verified. What
      // the cart holds of this entry goes along with it.
      await this.selection.take(service, servicesOf(entry, this.cart.jobRequest().services));
    }
    return this.chosenTime.verify();
  }

  /** Leads on by itself once the questions are answered. */
  protected async begin(): Promise<false> {
    const entry = this.entry.value();
    if (entry) await this.selection.open(entry, [entry]);
    // The cart is looked at after the selection has finished: if it is still empty, the customer
    // stays on this step.
    if (this.cart.checkedServices().length > 0) this.flow.next();
    return false;
  }
}
