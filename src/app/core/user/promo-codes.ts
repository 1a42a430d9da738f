import { inject, Service, signal } from '@angular/core';
import { RESPONSE_CODE } from '../constants/response-code';
import { USER_EVENT_TYPE } from '../constants/user-event-type';
import { replyOf } from '../requests/reply-of';
import { AuthService } from '../session/auth.service';
import { EventTrackingService } from '../tracking/event-tracking.service';
import { promoCodeOutcome } from '../tracking/promo-code-outcome';
import type { LoggedRequest } from '../tracking/user-event';
import { NewuserService } from './newuser.service';
import { UserService } from './user.service';

const COMPONENT = 'app component';

interface SentCode {
  readonly promoCode: string;
  readonly userId?: number;
}

/**
 * Sends the promo codes from links to the backend, and stores them until it has them. A visitor's codes belong first to
 * the device, and then to the account of the next user who signs in on it.
 */
@Service()
export class PromoCodes {
  private readonly newuserService = inject(NewuserService);
  private readonly userService = inject(UserService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly authService = inject(AuthService);

  private readonly lastIsUnanswered = signal(false);
  /** The last code got no answer, and may have to be sent again. */
  readonly isUnanswered = this.lastIsUnanswered.asReadonly();
  private readonly onTheirWay = new Map<string, Promise<number | undefined>>();
  private readonly answers = new Map<string, number>();
  /** Another tab has signed in the present user, and sends the codes. */
  private areSentElsewhere = false;

  constructor() {
    this.authService.userChanges.subscribe((change) => (this.areSentElsewhere = change === 'other tab'));
  }

  /** Stores a code. A customer's code is sent at once, a visitor's code when more is known about the visitor. */
  offer(code: string): void {
    this.store(code);
    if (this.authService.loggedIn()) void this.deliver();
  }

  store(code: string): void {
    this.newuserService.setPromoCodes([code]);
  }

  /** Sends the codes after a change of the user, but only in one tab: the backend may refuse a code that comes twice. */
  followUser(): void {
    if (!this.areSentElsewhere || this.isUnanswered()) void this.deliver();
  }

  /** Sends all codes of the present user or visitor. Resolves when the backend has them, or could not be reached. */
  async deliver(): Promise<void> {
    const userId = this.userId();
    const stored = this.newuserService.getPromoCodes() ?? [];
    const codes = new Set(userId ? [...stored, ...this.newuserService.getDeviceCodes()] : stored);
    await Promise.all(Array.from(codes, (code) => this.deliverOnce(code, userId)));
  }

  /** Returns the backend's response code to a promo code, which is sent only if there is no response yet. */
  async answerTo(promoCode: string): Promise<number | undefined> {
    const userId = this.userId();
    return this.answers.get(nameOf(promoCode, userId)) ?? this.deliverOnce(promoCode, userId);
  }

  private userId(): number | null {
    return this.authService.loggedIn() ? this.authService.getUserIdFromToken() : null;
  }

  private deliverOnce(promoCode: string, userId: number | null): Promise<number | undefined> {
    const name = nameOf(promoCode, userId);
    const delivery =
      this.onTheirWay.get(name) ?? this.send(promoCode, userId).finally(() => this.onTheirWay.delete(name));
    this.onTheirWay.set(name, delivery);
    return delivery;
  }

  private async send(promoCode: string, userId: number | null): Promise<number | undefined> {
    if (userId) {
      const body = { userId, promoCode };
      const { responseCode } = await replyOf(this.userService.applyPromoCode(body, COMPONENT));
      if (isAnswer(responseCode)) this.newuserService.removeDeviceCode(promoCode);
      return this.settle(this.userService.applyPromoCode, body, responseCode);
    } else {
      const body = { token: this.eventTrackingService.persistentKey, promoCode };
      const { responseCode } = await replyOf(this.userService.savePromoCode(body, COMPONENT));
      return this.settle(this.userService.savePromoCode, body, responseCode);
    }
  }

  private settle(request: LoggedRequest, body: SentCode, code?: number): number | undefined {
    this.lastIsUnanswered.set(!isAnswer(code));
    if (isAnswer(code)) {
      this.answers.set(nameOf(body.promoCode, body.userId), code);
      const stored = this.newuserService.getPromoCodes() ?? [];
      this.newuserService.setPromoCodes(stored.filter((other) => other !== body.promoCode));
    }
    const track = code === RESPONSE_CODE.SUCCESS ? 'trackSuccessEvent' : 'trackErrorEvent';
    const asked = { ...request, eventType: USER_EVENT_TYPE.ADD_DISCOUNT };
    this.eventTrackingService[track](COMPONENT, promoCodeOutcome(code), asked, body, code);
    return code;
  }
}

/** An unexpected error says nothing about the code, so it is sent again. */
const isAnswer = (responseCode?: number): responseCode is number =>
  !!responseCode && responseCode !== RESPONSE_CODE.UNEXPECTED_ERROR;

const nameOf = (promoCode: string, userId?: number | null) => `${promoCode} for ${userId ?? 'this device'}`;
