import { computed, inject, Injectable, signal } from '@angular/core';
import { FLEET_QUOTES_TAB } from '../../../core/constants/fleet';
import { JOB_REQUEST_STATUS } from '../../../core/constants/jobs';
import { RESPONSE_CODE } from '../../../core/constants/response-code';
import type { JobRequest } from '../../../core/records/job';
import { answerOf, replyOf } from '../../../core/requests/reply-of';
import { EventTrackingService } from '../../../core/tracking/event-tracking.service';
import { UserService } from '../../../core/user/user.service';
import { LatestQuestion } from '../../../core/utilities/latest-question';
import { maySchedule, QuotesTab, tabOf } from './quote-tabs';

const { NEW, PENDING_APPROVAL, PRICING, PENDING, SAVED, CANCELLED } = JOB_REQUEST_STATUS;

/** Loads the fleet's quotes, and knows which of them are selected. Each page has its own instance. */
@Injectable()
export class JobRequestTableService {
  private readonly userService = inject(UserService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly asked = new LatestQuestion();
  private readonly loaded = signal<readonly JobRequest[] | null>(null);

  readonly user = this.userService.user;
  /** Null until they have been loaded. */
  readonly jobRequests = this.loaded.asReadonly();
  /**
   * The ids of the selected quotes, in the order in which they were selected. Actions apply to those that the open tab
   * contains.
   */
  readonly selectedIds = signal<ReadonlySet<number>>(new Set());

  private readonly byTab = computed(() => Map.groupBy(this.jobRequests() ?? [], tabOf));
  /** The quotes for which the user can choose a time. */
  readonly schedulable = computed(() =>
    this.of(FLEET_QUOTES_TAB.SCHEDULE).filter((quote) => maySchedule(quote, this.user())),
  );

  of(tab: QuotesTab): readonly JobRequest[] {
    return this.byTab().get(tab) ?? [];
  }

  /** The selected quotes of a tab. */
  selectedAmong(quotes: readonly JobRequest[]): readonly JobRequest[] {
    const byId = new Map(quotes.map((quote) => [quote.id, quote]));
    return [...this.selectedIds()].flatMap((id) => byId.get(id) ?? []);
  }

  /**
   * Loads the user's record again, since the permissions may have changed. The page doesn't wait for the record, which
   * takes long for a large fleet.
   */
  refreshUser(): void {
    void answerOf(this.userService.getUser());
  }

  /** Returns false if the quotes could not be loaded. The former ones then stay. */
  async load(): Promise<boolean> {
    const isNewest = this.asked.ask();
    await this.userService.settled();
    const { id = 0, master } = this.user();
    const search = {
      userId: id,
      masterUserId: master ? id : 0,
      statuses: [NEW, PENDING_APPROVAL, PRICING, PENDING, SAVED, CANCELLED],
    };
    const reply = await replyOf(this.userService.findJobRequestsByUserId(search));
    if (!isNewest()) return true;
    const outcome = [this.userService.findJobRequests, search] as const;
    if (reply.responseCode !== RESPONSE_CODE.SUCCESS) {
      this.eventTrackingService.trackErrorEvent('', 'error', ...outcome, reply.responseCode);
      return false;
    }
    this.eventTrackingService.trackSuccessEvent('', 'success', ...outcome, reply.responseCode);
    this.loaded.set(reply.jobRequests ?? []);
    return true;
  }
}
