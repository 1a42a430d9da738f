/*
 * Turns an entry with a single service into a finished service with the customer's notes. The
 * notes are the only state that the customer edits; whether they are required, whether the panel
 * is ready and what it returns are all computed from them, the entry and the user's market. The
 * price is loaded separately and only holds back `ready`.
 */
import { Component, computed, inject, linkedSignal } from '@angular/core';
import { SERVICE_CODE } from '../../../../core/constants/services';
import { ConstantsService } from '../../../../core/constants.service';
import type { ServiceItem } from '../../../../core/records/service-item';
import { UserService } from '../../../../core/user/user.service';
import { isEmpty } from '../../../../core/utilities/emptiness';
import { isOutOfArea } from '../../../../core/utilities/markets';
import { BasicServiceNotesComponent } from '../basic-service-notes.component';
import { ServicePanel } from '../service-panel';
import { priceBesideCart } from '../service-price';
import { serviceHint } from './service-hint';
import { FormattedTextDirective } from '../../../../shared/widgets/formatted-text.directive';

/** The panel for an entry that is a single service. It asks only for notes for the technician. */
@Component({
  selector: 'app-standard-service',
  imports: [BasicServiceNotesComponent, FormattedTextDirective],
  template: `
    @if (service().description; as description) {
      <p [appFormattedText]="description"></p>
    }
    @if (asksForNotes() && hint()) {
      <p>{{ hint() }}</p>
    }
    @if (asksForNotes() || notesRequired()) {
      <app-basic-service-notes [(notes)]="notes" [service]="service()" [required]="notesRequired()" />
    }
  `,
  host: { class: 'stack' },
})
export class StandardServiceComponent extends ServicePanel {
  private readonly constantsService = inject(ConstantsService);
  private readonly user = inject(UserService).user;

  /**
   * The hint is looked up by `code`, so a service that has only a `serviceCode` gets it copied
   * there. An entry without a service gives an object without codes, which leads to the general
   * hint.
   */
  protected readonly service = computed<ServiceItem>(() => {
    const service = this.entry().service ?? {};
    return { ...service, code: service.code ?? service.serviceCode };
  });
  /**
   * The customer can edit this, but it starts over from the former notes whenever those change.
   */
  protected readonly notes = linkedSignal(() => this.formerNotes());

  private readonly isCustom = computed(() => this.service().serviceCode === SERVICE_CODE.CUSTOM);
  // A custom service has no price yet: staff will work it out.
  override readonly price = priceBesideCart(this.choice, () =>
    this.isCustom() ? undefined : this.entry().service,
  );

  /**
   * A diagnosis is recognized by the product id of the entry, the others by their service code.
   * The template shows the notes field if this is true, even where `asksForNotes` is false, so
   * that required notes can always be entered.
   */
  protected readonly notesRequired = computed(() => {
    const { DIAGNOSTIC, FLEET_DIAGNOSTIC } = this.constantsService.getProductIdValue();
    const { productId } = this.entry();
    const { serviceCode } = this.service();
    const isDiagnostic = !!productId && [DIAGNOSTIC, FLEET_DIAGNOSTIC].includes(productId);
    return isDiagnostic || codesWithNotes.some((code) => code === serviceCode);
  });
  private readonly lacksNotes = computed(() => this.notesRequired() && isEmpty(this.notes()));
  // Add-ons need no notes, and outside the service area no technician would read them.
  protected readonly asksForNotes = computed(() => !isOutOfArea(this.user().market) && !this.service().addon);
  protected readonly hint = computed(() => serviceHint(this.service().code));

  /**
   * A custom service isn't held back by its missing price: without a service to price nothing is
   * loaded, and `busy` is false.
   */
  override readonly ready = computed(() => !this.price().busy && !this.lacksNotes());

  /**
   * Doesn't wait for the price, unlike `ready`.
   */
  override readonly finished = computed<ServiceItem | null>(() =>
    this.lacksNotes() ? null : { ...this.service(), notes: this.notes() },
  );
}

/**
 * May stand below the class, since it is read only when `notesRequired` is computed, after the
 * module has loaded.
 */
const codesWithNotes = [SERVICE_CODE.DIAG, SERVICE_CODE.CUSTOM, SERVICE_CODE.AC];
