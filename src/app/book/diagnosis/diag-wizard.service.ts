import { computed, inject, Injectable, resource } from '@angular/core';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { JobService } from '../../core/jobs/job.service';
import type { DiagAnswer, DiagCategory, DiagDecisionReply } from '../../core/records/diagnosis';
import type { Reply } from '../../core/requests/api-response';
import { answerOf, isDone, replyOf } from '../../core/requests/reply-of';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { LatestQuestion } from '../../core/utilities/latest-question';
import { JobRequestService } from '../cart/job-request.service';
import { BookingAnswers } from '../stored/booking-answers';
import {
  DiagOutcome,
  DiagWalk,
  hasEnded,
  newWalk,
  startedOver,
  stepBack,
  withAnswer,
  withCategory,
} from './diag-walk';
import type { DiagContext } from './diagnosis-request';

const COMPONENT = 'DiagWizardService';

/**
 * Leads a customer through the questions of the diagnosis, and asks the backend what the answers mean. Each booking
 * page provides its own instance, so the answers are still there when the wizard is opened again.
 */
@Injectable()
export class DiagWizardService {
  private readonly jobService = inject(JobService);
  private readonly eventTrackingService = inject(EventTrackingService);

  readonly graph = resource({
    loader: async () => {
      const reply = await answerOf(this.jobService.getDiagGraph({}, COMPONENT));
      if (reply?.graph) return reply.graph;
      throw new Error('There are no questions.');
    },
  });
  private readonly answers = inject(BookingAnswers);
  private readonly cart = inject(JobRequestService);
  /** The customer may come back to the diagnosis of a car after choosing another one. */
  private readonly current = computed(() =>
    this.answers.answerAbout(this.cart.jobRequest().vehicle, 'diagnosis', newWalk),
  );
  readonly walk = computed(() => this.current()());
  readonly hasEnded = computed(() => hasEnded(this.walk()));
  readonly busy = computed(() => this.graph.isLoading() || (this.hasEnded() && !this.walk().outcome));

  private readonly decisionQuestion = new LatestQuestion();
  /** The context of the dialog that is open. */
  private context?: DiagContext;

  /** To be called when the dialog opens. If the page was left while a decision was being loaded, this loads it again. */
  open(context?: DiagContext): Promise<void> {
    this.context = context;
    return this.goTo(this.walk());
  }

  /** Opens a category, unless the customer has already begun with one. */
  setCategory(key: string): void {
    const category = this.graph.value()?.categories.find((one) => one.category === key);
    if (category && this.walk().path.length === 0) void this.selectCategory(category);
  }

  selectCategory(category: DiagCategory): Promise<void> {
    this.trackClick(`beginning - ${category.shortText}`);
    return this.goTo(withCategory(this.walk(), category, this.questions()));
  }

  answerQuestion(answer: DiagAnswer): Promise<void> {
    this.trackClick(`${this.walk().path.at(-1)?.shortText} - ${answer.shortText}`);
    return this.goTo(withAnswer(this.walk(), answer, this.questions()));
  }

  prevStep(): Promise<void> {
    return this.goTo(stepBack(this.walk()));
  }

  reset(): Promise<void> {
    return this.goTo(startedOver(this.walk()));
  }

  addNotes(notes: string): void {
    this.current().update((walk) => ({ ...walk, notes }));
  }

  noteBooked(): void {
    this.current().update((walk) => ({ ...walk, isBooked: true }));
  }

  private async goTo(walk: DiagWalk): Promise<void> {
    const current = this.current();
    current.set(walk);
    // A decision that is still being loaded no longer matters once the customer has moved on.
    const isLatest = this.decisionQuestion.ask();
    if (!walk.category || !hasEnded(walk) || walk.outcome) return;
    const answers = walk.responses.map(({ answer }) => ({ ...answer, selected: true as const }));
    const request = { categoryId: walk.category.id, answers, context: this.context };
    const reply = await replyOf(this.jobService.getDiagDecision(request));
    if (isLatest()) current.set({ ...walk, outcome: outcomeOf(walk, reply) });
  }

  private questions() {
    return this.graph.value()?.questions ?? {};
  }

  private trackClick(label: string): void {
    const event = { ...USER_EVENT_TYPE.CLICK_DIAG_WIZARD_ANSWER, label };
    this.eventTrackingService.trackClickEvent(COMPONENT, 'click', event);
  }
}

/**
 * If the backend found no service, the last answer contains the advice for the customer. If the request failed, there
 * is no advice.
 */
function outcomeOf({ responses }: DiagWalk, reply: Partial<Reply<DiagDecisionReply>>): DiagOutcome {
  if (isDone(reply)) return { decision: reply.decision, alternates: reply.alternates };
  const { NO_SERVICE, NO_DECISION } = RESPONSE_CODE;
  const isUndecided = reply.responseCode === NO_SERVICE || reply.responseCode === NO_DECISION;
  return isUndecided ? { info: responses.at(-1)?.answer.info } : {};
}
