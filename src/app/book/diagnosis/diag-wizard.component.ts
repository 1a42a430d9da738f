/*
 * Walks the customer through the questions of a diagnosis and emits the service to book at the
 * end. The walk itself lives in `DiagWizardService`, and the component keeps only an error of its
 * own. From the walk and the request it derives the outcome, from that the catalog entry, and from
 * both the name to show. `ngOnInit` resumes the stored walk, an effect opens the starting category
 * once the questions are loaded, and `finish` combines the entry's service with the notes.
 */
import {
  afterRenderEffect,
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  input,
  OnInit,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { MatButton } from '@angular/material/button';
import { faAngleLeft } from '@fortawesome/free-solid-svg-icons/faAngleLeft';
import { faCartShopping } from '@fortawesome/free-solid-svg-icons/faCartShopping';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import type { DiagAnswer } from '../../core/records/diagnosis';
import type { ProcessedPhoto } from '../../core/records/photo';
import type { ServiceItem } from '../../core/records/service-item';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';
import { TryAgainComponent } from '../../shared/errors/try-again.component';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { openPhotosDialog } from '../../shared/photos/photos-dialog';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import { IconComponent } from '../../shared/widgets/icon.component';
import { BookingAnswers } from '../stored/booking-answers';
import { AddPhotoComponent } from '../steps/services/add-photo.component';
import { PhotoThumbnailsComponent } from '../steps/services/photo-thumbnails.component';
import { ServiceNotesComponent } from '../steps/services/service-notes.component';
import { DiagCategoriesComponent } from './diag-categories.component';
import { DiagChoiceComponent } from './diag-choice.component';
import { isGiven } from './diag-walk';
import { DiagWizardService } from './diag-wizard.service';
import { diagnosedEntry, DiagnosisRequest } from './diagnosis-request';
import { getNotes, getSuggestedServices } from './diagnostic-notes';
import { FormattedTextDirective } from '../../shared/widgets/formatted-text.directive';

const COMPONENT = 'diag-wizard';

/** Lets a customer describe a problem instead of choosing a repair, and finds the service that is needed. */
@Component({
  selector: 'app-diag-wizard',
  imports: [
    AddPhotoComponent,
    DiagCategoriesComponent,
    DiagChoiceComponent,
    ErrorComponent,
    FormattedTextDirective,
    IconComponent,
    MatButton,
    PhotoThumbnailsComponent,
    ServiceNotesComponent,
    TryAgainComponent,
    VidadiSpinnerComponent,
  ],
  templateUrl: './diag-wizard.component.html',
  styleUrl: './diag-wizard.component.scss',
  host: { class: 'stack' },
})
export class DiagWizardComponent implements OnInit {
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly modal = inject(VidadiModalService);
  protected readonly answers = inject(BookingAnswers);
  protected readonly diagWizard = inject(DiagWizardService);

  readonly request = input.required<DiagnosisRequest>();
  /** The finished service, or nothing when the customer leaves. */
  readonly complete = output<ServiceItem | undefined>();

  protected readonly component = COMPONENT;
  protected readonly icons = { back: faAngleLeft, cart: faCartShopping };
  protected readonly error = signal<ErrorRecord | null>(null);

  protected readonly walk = this.diagWizard.walk;
  /**
   * Undefined while the categories are shown, because the path is empty then, and null once the
   * questions have ended.
   */
  protected readonly question = computed(() => this.walk().path.at(-1));
  /**
   * Undefined before the end of the questions, although `walk` may still hold a decision after the customer has gone
   * back.
   */
  protected readonly outcome = computed(() => (this.diagWizard.hasEnded() ? this.walk().outcome : undefined));
  /**
   * Without a decision this is the entry for the default product, so a diagnosis whose request
   * failed can still end in a booking.
   */
  private readonly entry = computed(() => diagnosedEntry(this.request(), this.outcome()?.decision));
  /** The name of the service that the answers point to, if it can't be booked here. */
  protected readonly suspicion = computed(() => {
    // The products differ when `diagnosedEntry` had to fall back. If product 99 is decided but
    // only the default 10 is offered, the entry has 10 and the name of 99 is returned.
    const [entry, decision] = [this.entry(), this.outcome()?.decision];
    return entry && decision && entry.productId !== decision.productId ? decision.name : null;
  });
  /**
   * With a suspicion, this names the entry that will really be booked. Otherwise the decision's
   * own name goes before the name in the catalog.
   */
  protected readonly serviceName = computed(() =>
    this.suspicion() ? this.entry()?.name : (this.outcome()?.decision?.name ?? this.entry()?.name),
  );

  private readonly step = viewChild.required<ElementRef<HTMLElement>>('step');

  constructor() {
    effect(() => {
      const { startingCategory } = this.request();
      // `setCategory` finds nothing before the graph is loaded, so the effect waits for it. It
      // also reads the walk. If that were tracked, going back to the list would empty the path,
      // run the effect again and reopen the category at once.
      if (startingCategory && this.diagWizard.graph.hasValue())
        untracked(() => this.diagWizard.setCategory(startingCategory));
    });
    // The pressed button has disappeared with its step, so the focus moves to the top of the next one.
    afterRenderEffect(() => {
      // These two reads only make the effect depend on the signals. The outcome is needed too,
      // because the question stays null when a decision arrives.
      this.question();
      this.outcome();
      const step = this.step().nativeElement;
      // Focusing would scroll by itself, so that is turned off and the next line alone decides the
      // position.
      step.focus({ preventScroll: true });
      step.scrollIntoView();
    });
  }

  ngOnInit(): void {
    // A required input can't be read in the constructor yet, so the walk is opened here.
    void this.diagWizard.open(this.request().context);
  }

  /**
   * Stays true after going back, since the responses are kept until an answer changes.
   */
  protected isGiven(answer: DiagAnswer): boolean {
    return isGiven(this.walk(), answer);
  }

  protected back(): void {
    // The message belongs to the step that the customer is leaving.
    this.error.set(null);
    this.eventTrackingService.trackClickEvent(COMPONENT, 'click', USER_EVENT_TYPE.GO_BACK);
    void this.diagWizard.prevStep();
  }

  protected finish(): void {
    const service = this.entry()?.service;
    // The entry is missing only if neither the pressed entry nor the catalog has a suitable
    // service. Nothing is emitted then, so the dialog stays open with the message.
    if (!service) {
      const message = "We can't book this online. Please close this form and choose a service from the list.";
      return this.error.set({ header: 'Oops!', message });
    }
    const notes = getNotes(this.walk(), this.request().sku.name);
    const suggestedServices = getSuggestedServices(this.outcome());
    // From now on `startedOver` drops the customer's notes, so they don't get into the next
    // diagnosis.
    this.diagWizard.noteBooked();
    // Emits a copy, which leaves the service in the catalog without these notes. The dialog closes
    // on this output.
    this.complete.emit({ ...service, notes, suggestedServices });
  }

  protected showPhotos(photo: ProcessedPhoto): void {
    void openPhotosDialog(this.modal, this.answers.photos, photo);
  }
}
