import { inject, Service } from '@angular/core';
import { from } from 'rxjs';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { marksOf } from '../../core/records/same-car';
import type { Vehicle } from '../../core/records/vehicle';
import type { ApiResponse } from '../../core/requests/api-response';
import { askForEach } from '../../core/requests/ask-for-each';
import { AskOnce, isSurelyOver, unknown } from '../../core/requests/ask-once';
import { lookForAll } from '../../core/requests/look-for-all';
import { done, failed, Outcome } from '../../core/requests/outcome';
import { answerOf, isDone, replyOf } from '../../core/requests/reply-of';
import { UserService } from '../../core/user/user.service';
import { withPatience } from '../../platform/patience';
import { BulkVehicleRow, vehicleOf } from './bulk-vehicle-row';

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
  private readonly askOnce = inject(AskOnce);
  private open: OpenUpload | null = null;

  send(rows: readonly BulkVehicleRow[]): Promise<UploadOutcome> {
    return this.save(rows, (added) => this.add(added));
  }

  /** Finds out what became of an upload that was sent before a reload. Updates are repeated, which changes nothing. */
  find(rows: readonly BulkVehicleRow[], sent: SentUpload): Promise<UploadOutcome> {
    return this.save(rows, (added) => this.findAdded(added, sent));
  }

  private async save(
    rows: readonly BulkVehicleRow[],
    add: (rows: readonly BulkVehicleRow[]) => Promise<Partial<UploadOutcome>>,
  ): Promise<UploadOutcome> {
    const { known = [], added = [] } = Object.groupBy(rows, ({ verdict }) =>
      verdict === 'existing' ? 'known' : 'added',
    );
    const outcomes = await Promise.all([add(added), this.updateAll(known)]);
    // Loads the user's vehicles again, so that the lists show the saved ones.
    void answerOf(this.userService.getUser());
    const all = (list: 'saved' | 'failedAdds' | 'failedUpdates') =>
      outcomes.flatMap((outcome) => outcome[list] ?? []);
    return {
      saved: all('saved'),
      failedAdds: all('failedAdds'),
      failedUpdates: all('failedUpdates'),
      notKnown: outcomes.find(({ notKnown }) => notKnown)?.notKnown,
    };
  }

  private async add(rows: readonly BulkVehicleRow[]): Promise<Partial<UploadOutcome>> {
    if (rows.length === 0) return {};
    const vehicles = rows.map(vehicleOf);
    const { vehicles: own = [] } = this.userService.user();
    const earlier = this.open;
    const former = earlier?.former ?? own.flatMap(({ id }) => id ?? []);
    let missing: readonly Vehicle[] = vehicles;
    const outcome = await this.askOnce.ask<AddReply>({
      ...UPLOAD,
      before: async () => {
        if (!earlier) return null;
        const isAnswered = isSurelyOver(earlier.sentAt) || (await withPatience(earlier.isAnswered));
        const added = await this.addedSince(former);
        // Vehicles that an earlier upload has added after all are not sent again, nor those that it may still add.
        if (!added || mayStillCome(vehicles, earlier, added, isAnswered)) return unknown(UPLOAD);
        missing = missingAmong(vehicles, added);
        return missing.length > 0 ? null : done({ failedVehicles: [] });
      },
      send: () => {
        const reply = this.post(missing);
        const isAnswered = reply.then(({ responseCode }) => !!responseCode);
        this.open = { vehicles: missing, former, sentAt: Date.now(), isAnswered };
        return from(reply);
      },
      look: (isOver) => this.lookFor(missing, former, isOver),
      isCostly: true,
    });
    const isSent = this.open !== earlier;
    if (outcome.is === 'done' || (outcome.is === 'failed' && isSent)) this.open = null;
    if (outcome.is === 'unknown') return { notKnown: outcome.message };
    const isRefused = areAmong(vehicles, outcome.is === 'done' ? outcome.answer.failedVehicles : missing);
    return {
      saved: rows.filter((_, position) => !isRefused[position]),
      failedAdds: rows.filter((_, position) => isRefused[position]),
    };
  }

  private async findAdded(
    rows: readonly BulkVehicleRow[],
    { former, sentAt }: SentUpload,
  ): Promise<Partial<UploadOutcome>> {
    if (rows.length === 0) return {};
    const vehicles = rows.map(vehicleOf);
    const look = (isOver: boolean) => this.lookFor(vehicles, former, isOver);
    const outcome = await this.askOnce.find<AddReply>({ ...UPLOAD, look }, sentAt);
    // The reload has interrupted the request, so no reply will come.
    const lost = { vehicles, former, sentAt, isAnswered: Promise.resolve(false) };
    this.open = outcome.is === 'unknown' ? lost : null;
    if (outcome.is === 'unknown') return { notKnown: outcome.message };
    const isMissing = areAmong(vehicles, outcome.is === 'done' ? outcome.answer.failedVehicles : vehicles);
    return Object.groupBy(rows, (_, position) => (isMissing[position] ? 'failedAdds' : 'saved'));
  }

  /**
   * Sends new vehicles, and answers which of them were refused. If the reply doesn't say which, its code becomes that
   * of a partial success, and `AskOnce` looks for the vehicles.
   */
  private async post(vehicles: readonly Vehicle[]): Promise<AddReply & ApiResponse> {
    const reply = await replyOf(this.userService.addVehicles({ vehicles }, COMPONENT));
    const named = reply.failedVehicles ?? [];
    const isRefused = areAmong(vehicles, named);
    const failedVehicles = vehicles.filter((_, position) => isRefused[position]);
    const isPartial = reply.responseCode === RESPONSE_CODE.PARTIAL_SUCCESS;
    const isUnclear = failedVehicles.length < named.length || (isPartial && named.length === 0);
    const responseCode = isUnclear
      ? RESPONSE_CODE.PARTIAL_SUCCESS
      : named.length > 0
        ? RESPONSE_CODE.SUCCESS
        : reply.responseCode;
    return { ...reply, responseCode, failedVehicles } as AddReply & ApiResponse;
  }

  private async lookFor(
    vehicles: readonly Vehicle[],
    former: readonly number[],
    isOver: boolean,
  ): Promise<Outcome<AddReply> | null> {
    const findMissing = async () => {
      const added = await this.addedSince(former);
      return added && missingAmong(vehicles, added);
    };
    const found = await lookForAll(vehicles, findMissing, isOver);
    return found?.is === 'done' ? done({ failedVehicles: found.answer }) : found;
  }

  /** Answers the vehicles that were not there before, or null if the list could not be loaded. */
  private async addedSince(former: readonly number[]): Promise<readonly Vehicle[] | null> {
    const reply = await replyOf(this.userService.getVehicles(COMPONENT));
    return isDone(reply) ? (reply.vehicles ?? []).filter(({ id = 0 }) => !former.includes(id)) : null;
  }

  private async updateAll(rows: readonly BulkVehicleRow[]): Promise<Partial<UploadOutcome>> {
    const outcomes = await askForEach(rows, (row) => this.update(vehicleOf(row)));
    const results = Object.groupBy(rows, (_, position) => {
      const outcome = outcomes[position];
      if (outcome.is !== 'done') return outcome.is === 'unknown' ? 'open' : 'failedUpdates';
      return outcome.answer.failedVehicles?.length ? 'failedAdds' : 'saved';
    });
    return { ...results, notKnown: outcomes.find((outcome) => outcome.is === 'unknown')?.message };
  }

  private update(vehicle: Vehicle): Promise<Outcome<Partial<AddReply>>> {
    const { id: userId } = this.userService.user();
    const body = { ...vehicle, inactive: false, userId };
    const { id: vehicleId = 0 } = vehicle;
    return this.askOnce.ask<Partial<AddReply>>({
      ...UPLOAD,
      record: `vehicle ${vehicleId}`,
      send: () => from(this.postUpdate(body)),
      look: async () => {
        const reply = await replyOf(this.userService.fetchVehicle({ vehicleId }));
        if (!isDone(reply)) return null;
        return reply.vehicle && isSaved(reply.vehicle, body) ? done({}) : failed();
      },
    });
  }

  /**
   * Sends a changed vehicle. If the reply names it as refused, that counts as an answer, whatever the reply's code is.
   */
  private async postUpdate(vehicle: Vehicle): Promise<Partial<AddReply> & ApiResponse> {
    const reply = await replyOf(this.userService.updateVehicle(vehicle, 'bulk-vehicle'));
    const isNamed = !!reply.failedVehicles?.length;
    return { ...reply, ...(isNamed && { responseCode: RESPONSE_CODE.SUCCESS }) } as ApiResponse;
  }
}

const textOf = (...fields: readonly unknown[]) => fields.map((field) => field || '').join();

const isSaved = (found: Vehicle, sent: Vehicle) =>
  !found.inactive && textOf(found.label, found.mileage) === textOf(sent.label, sent.mileage);

/**
 * Answers the texts by which a vehicle is recognised: its VIN and its plate. A vehicle that was described by hand may
 * have neither, and is recognised by its description.
 */
function traitsOf(vehicle: Vehicle): readonly string[] {
  const { year, make, model, label, mileage } = vehicle;
  const marks = marksOf(vehicle);
  return marks.length > 0 ? marks : [textOf(year, make, model, label, mileage).toUpperCase()];
}

/** Answers for each vehicle whether it is also among the others. Each of the others is counted only once. */
function areAmong(vehicles: readonly Vehicle[], others: readonly Vehicle[]): readonly boolean[] {
  const remaining = others.map(traitsOf);
  return vehicles.map((vehicle) => {
    const [surest] = traitsOf(vehicle);
    const position = remaining.findIndex((one) => one.includes(surest));
    if (position >= 0) remaining.splice(position, 1);
    return position >= 0;
  });
}

function missingAmong(vehicles: readonly Vehicle[], others: readonly Vehicle[]): readonly Vehicle[] {
  const isThere = areAmong(vehicles, others);
  return vehicles.filter((_, position) => !isThere[position]);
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
