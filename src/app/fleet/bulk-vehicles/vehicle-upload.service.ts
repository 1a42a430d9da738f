import { inject, Service } from '@angular/core';
import { defer } from 'rxjs';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { marksOf } from '../../core/records/same-car';
import type { Vehicle } from '../../core/records/vehicle';
import type { ApiResponse } from '../../core/requests/api-response';
import { askForEach } from '../../core/requests/ask-for-each';
import { AskOnce, isSurelyOver, unknown } from '../../core/requests/ask-once';
import { Call } from '../../core/requests/call';
import { lookForAll } from '../../core/requests/look-for-all';
import { done, failed, Outcome } from '../../core/requests/outcome';
import { answerOf, isDone, replyOf } from '../../core/requests/reply-of';
import { saveChanges } from '../../core/requests/save-changes';
import { AuthService } from '../../core/session/auth.service';
import { presentVehicle } from '../../core/user/present-vehicle';
import { UserService } from '../../core/user/user.service';
import { withPatience } from '../../platform/patience';
import { BulkVehicleRow, enteredIn, vehicleOf } from './bulk-vehicle-row';
import { addedSince, areAmong, missingAmong, recordsOf, descriptionOf } from './compared-vehicles';

const COMPONENT = 'bulk-vehicles';
const UPLOAD = { what: 'your upload', place: 'your vehicles' };

export interface UploadOutcome {
  readonly saved: readonly BulkVehicleRow[];
  readonly failedAdds: readonly BulkVehicleRow[];
  readonly failedUpdates: readonly BulkVehicleRow[];
  /** The message about rows that are in none of these lists, because it is unknown whether they were saved. */
  readonly notKnown?: string;
}

/** What is stored about an upload that was sent. */
export interface SentUpload {
  readonly rowIds: readonly number[];
  /** The ids of the vehicles that were there before. */
  readonly former: readonly number[];
  readonly sentAt: number;
}

interface AddReply {
  readonly failedVehicles: readonly Vehicle[];
}

/** An upload after which nobody knows yet whether the backend has saved all vehicles. */
interface OpenUpload {
  readonly vehicles: readonly Vehicle[];
  /** The ids of the vehicles that were there before. */
  readonly former: readonly number[];
  readonly sentAt: number;
  /** Once the request has ended: whether the backend has answered it. */
  readonly isAnswered: Promise<boolean>;
}

/** Saves the vehicles of an upload. Vehicles that the account already has are updated, the others are added. */
@Service()
export class VehicleUploadService {
  private readonly userService = inject(UserService);
  private readonly authService = inject(AuthService);
  private readonly askOnce = inject(AskOnce);
  private open: OpenUpload | null = null;

  async send(rows: readonly BulkVehicleRow[]): Promise<UploadOutcome> {
    const { known = [], added = [] } = Object.groupBy(rows, kindOf);
    const [updates, { present = [], ...adds }] = await Promise.all([this.updateAll(known), this.add(added)]);
    const outcomes = [updates, adds, ...(await this.updatePresent(present))];
    this.showSaved();
    const all = (list: 'saved' | 'failedAdds' | 'failedUpdates') =>
      outcomes.flatMap((outcome) => outcome[list] ?? []);
    return {
      saved: all('saved'),
      failedAdds: all('failedAdds'),
      failedUpdates: all('failedUpdates'),
      notKnown: outcomes.find(({ notKnown }) => notKnown)?.notKnown,
    };
  }

  /**
   * Finds out what became of an upload that was sent before a reload. It sends nothing, since others may have changed
   * the vehicles in the meantime.
   */
  async find(rows: readonly BulkVehicleRow[], { former, sentAt }: SentUpload): Promise<UploadOutcome> {
    let missing = rows;
    const findMissing = async () => {
      const account = await this.loadVehicles();
      if (account) missing = notIn(account, rows, former);
      return account && missing;
    };
    const look = (isOver: boolean) => lookForAll(rows, findMissing, isOver);
    const { is } = await this.askOnce.find({ ...UPLOAD, look }, sentAt);
    this.showSaved();
    const { known = [], added = [] } = Object.groupBy(missing, kindOf);
    // The reload has interrupted the request, so no reply will come.
    const vehicles = rows.filter((row) => kindOf(row) === 'added').map(vehicleOf);
    this.open = is === 'unknown' ? { vehicles, former, sentAt, isAnswered: Promise.resolve(false) } : null;
    return {
      saved: rows.filter((row) => !missing.includes(row)),
      failedAdds: is === 'unknown' ? [] : added,
      failedUpdates: [],
      notKnown: is === 'unknown' || known.length > 0 ? unknown(UPLOAD).message : undefined,
    };
  }

  /** Loads the user's vehicles again, so that the lists show the saved ones. */
  private showSaved(): void {
    void answerOf(this.userService.getUser());
  }

  /** Adds the vehicles. `present` are those that somebody has added since the look-up, with their records. */
  private async add(
    rows: readonly BulkVehicleRow[],
  ): Promise<Partial<UploadOutcome> & { readonly present?: readonly BulkVehicleRow[] }> {
    if (rows.length === 0) return {};
    const vehicles = rows.map(vehicleOf);
    const earlier = this.open;
    let former = earlier?.former ?? [];
    let records: readonly (Vehicle | undefined)[] = [];
    const missing = () => vehicles.filter((_, position) => !records[position]);
    const outcome = await this.askOnce.ask<AddReply>({
      ...UPLOAD,
      before: async () => {
        const isAnswered =
          !earlier || isSurelyOver(earlier.sentAt) || (await withPatience(earlier.isAnswered));
        const account = await this.loadVehicles();
        if (!account) return earlier ? unknown(UPLOAD) : failed();
        former = earlier?.former ?? account.flatMap(({ id }) => id ?? []);
        if (earlier && mayStillCome(vehicles, earlier, addedSince(former, account), isAnswered))
          return unknown(UPLOAD);
        // Vehicles without a VIN and a plate can't be told apart from older ones.
        const comparable = account.filter((one) => marksOf(one).length > 0 || !former.includes(one.id ?? 0));
        records = recordsOf(vehicles, comparable);
        return missing().length > 0 ? null : done({ failedVehicles: [] });
      },
      send: () => {
        const sent = missing();
        const { promise: isAnswered, resolve: end } = Promise.withResolvers<boolean>();
        this.open = { vehicles: sent, former, sentAt: Date.now(), isAnswered };
        return withRefusals(this.userService.addVehicles({ vehicles: sent }, COMPONENT)).map((reply) => {
          end(!!reply.responseCode);
          return judgeAdded(sent, reply);
        });
      },
      look: (isOver) => this.lookFor(missing(), former, isOver),
      isCostly: true,
    });
    const isSent = this.open !== earlier;
    if (outcome.is === 'done' || (outcome.is === 'failed' && isSent)) this.open = null;
    if (outcome.is === 'unknown') return { notKnown: outcome.message };
    const isRefused = areAmong(vehicles, outcome.is === 'done' ? outcome.answer.failedVehicles : missing());
    return {
      ...Object.groupBy(
        rows.filter((_, position) => !records[position]),
        (row) => (isRefused[rows.indexOf(row)] ? 'failedAdds' : 'saved'),
      ),
      present: rows.flatMap((row, position) => {
        const retrievedVehicle = records[position];
        return retrievedVehicle ? { ...row, retrievedVehicle } : [];
      }),
    };
  }

  /** Adds what the upload says to vehicles that somebody has added since the look-up. */
  private async updatePresent(rows: readonly BulkVehicleRow[]): Promise<readonly Partial<UploadOutcome>[]> {
    const { id } = this.userService.user();
    const { own = [], others = [] } = Object.groupBy(rows, ({ retrievedVehicle: { userId } = {} }) =>
      !userId || userId === id ? 'own' : 'others',
    );
    const { saved = [], unsaved = [] } = Object.groupBy(own, (row) => (hasNews(row) ? 'unsaved' : 'saved'));
    const failedAdds = others.map((row) => ({ ...row, verdict: 'existingFleetVehicle' as const }));
    return [{ saved, failedAdds }, await this.updateAll(unsaved)];
  }

  private async lookFor(
    vehicles: readonly Vehicle[],
    former: readonly number[],
    isOver: boolean,
  ): Promise<Outcome<AddReply> | null> {
    const findMissing = async () => {
      const account = await this.loadVehicles();
      return account && missingAmong(vehicles, addedSince(former, account));
    };
    const found = await lookForAll(vehicles, findMissing, isOver);
    return found?.is === 'done' ? done({ failedVehicles: found.answer }) : found;
  }

  /** Returns the account's vehicles, or null if they could not be loaded. */
  private async loadVehicles(): Promise<readonly Vehicle[] | null> {
    const reply = await replyOf(this.userService.getVehicles(COMPONENT));
    return isDone(reply) ? (reply.vehicles ?? []) : null;
  }

  private async updateAll(rows: readonly BulkVehicleRow[]): Promise<Partial<UploadOutcome>> {
    const named = new Set<BulkVehicleRow>();
    const outcomes = await askForEach(this.authService.watchSession(), rows, (row) =>
      this.update(row, () => named.add(row)),
    );
    const results = Object.groupBy(rows, (row, position) => {
      const { is } = outcomes[position];
      if (named.has(row)) return 'failedAdds';
      return is === 'done' ? 'saved' : is === 'unknown' ? 'open' : 'failedUpdates';
    });
    return { ...results, notKnown: outcomes.find((outcome) => outcome.is === 'unknown')?.message };
  }

  /**
   * Adds what the upload says to the vehicle's present record, which others may have changed since the look-up.
   * `refuse` is called if the reply names the vehicle as refused, whatever its code is.
   */
  private update(row: BulkVehicleRow, refuse: () => void): Promise<Outcome<object>> {
    const { extraInfo: _, ...known } = row.retrievedVehicle ?? {};
    const { id: vehicleId = 0, inactive: wasRemoved } = known;
    const { id: userId } = this.userService.user();
    const exchange = {
      ...UPLOAD,
      record: `vehicle ${vehicleId}`,
      load: async () => presentVehicle(known, await replyOf(this.userService.fetchVehicle({ vehicleId }))),
      isRemoved: ({ inactive }: Vehicle) => !!inactive && !wasRemoved,
      send: (vehicle: Vehicle) =>
        withRefusals(this.userService.updateVehicle(vehicle, 'bulk-vehicle')).map((reply) => {
          if (reply.failedVehicles?.length) refuse();
          return reply;
        }),
    };
    return saveChanges(this.askOnce, exchange, (now) => ({
      ...enteredIn(row, now),
      ...(wasRemoved && { inactive: false, userId }),
    }));
  }
}

/** The same request, which returns every reply, also one that refuses. */
const withRefusals = <Reply extends ApiResponse>(call: Call<Reply>): Call<Reply> =>
  new Call((limit) => defer(() => replyOf(call.within(limit)) as Promise<Reply>));

/**
 * Returns which of the new vehicles were refused. If the reply doesn't say which, its code becomes that of a partial
 * success, and `AskOnce` looks for the vehicles.
 */
function judgeAdded(
  vehicles: readonly Vehicle[],
  reply: ApiResponse & Partial<AddReply>,
): AddReply & ApiResponse {
  const { SUCCESS, PARTIAL_SUCCESS } = RESPONSE_CODE;
  const named = reply.failedVehicles ?? [];
  const isRefused = areAmong(vehicles, named);
  const failedVehicles = vehicles.filter((_, position) => isRefused[position]);
  const isPartial = reply.responseCode === PARTIAL_SUCCESS;
  const isUnclear = failedVehicles.length < named.length || (isPartial && named.length === 0);
  const responseCode = isUnclear ? PARTIAL_SUCCESS : named.length > 0 ? SUCCESS : reply.responseCode;
  return { ...reply, responseCode, failedVehicles };
}

const kindOf = ({ verdict }: BulkVehicleRow) => (verdict === 'existing' ? 'known' : 'added');

/** Whether the upload says something about the vehicle that its record doesn't. */
function hasNews({ retrievedVehicle: record = {}, ...row }: BulkVehicleRow): boolean {
  const { label, mileage } = { ...record, ...enteredIn(row, record) };
  return !!record.inactive || descriptionOf(label, mileage) !== descriptionOf(record.label, record.mileage);
}

/** Returns the rows whose vehicles the account doesn't have yet as the upload describes them. */
function notIn(
  account: readonly Vehicle[],
  rows: readonly BulkVehicleRow[],
  former: readonly number[],
): readonly BulkVehicleRow[] {
  const { known = [], added = [] } = Object.groupBy(rows, kindOf);
  const isThere = areAmong(added.map(vehicleOf), addedSince(former, account));
  const byId = new Map(account.map((record) => [record.id, record]));
  const isUpdated = (row: BulkVehicleRow) => {
    const record = byId.get(row.retrievedVehicle?.id);
    return !!record && !hasNews({ ...row, retrievedVehicle: record });
  };
  return [...added.filter((_, position) => !isThere[position]), ...known.filter((row) => !isUpdated(row))];
}

/**
 * Whether an earlier upload may still add some of the vehicles. `isAnswered` is null before its request has ended. If
 * the reply was lost and nothing has been added, the request has not arrived.
 */
function mayStillCome(
  vehicles: readonly Vehicle[],
  earlier: OpenUpload,
  added: readonly Vehicle[],
  isAnswered: boolean | null,
): boolean {
  const remaining = missingAmong(earlier.vehicles, added);
  const isAtWork = isAnswered === null || (!isAnswered && remaining.length < earlier.vehicles.length);
  return isAtWork && areAmong(vehicles, remaining).includes(true);
}
