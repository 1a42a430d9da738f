import { inject, Service } from '@angular/core';
import { from } from 'rxjs';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { marksOf } from '../../core/records/same-car';
import type { Vehicle } from '../../core/records/vehicle';
import type { ApiResponse } from '../../core/requests/api-response';
import { askForEach } from '../../core/requests/ask-for-each';
import { AskOnce } from '../../core/requests/ask-once';
import { lookForAll } from '../../core/requests/look-for-all';
import { done, failed, Outcome } from '../../core/requests/outcome';
import { answerOf, isDone, replyOf } from '../../core/requests/reply-of';
import { UserService } from '../../core/user/user.service';
import { BulkVehicleRow, vehicleOf } from './bulk-vehicle-row';

const COMPONENT = 'bulk-vehicles';

export interface UploadOutcome {
  readonly saved: readonly BulkVehicleRow[];
  readonly failedAdds: readonly BulkVehicleRow[];
  readonly failedUpdates: readonly BulkVehicleRow[];
  /** What to tell of the rows that are in none of these lists. */
  readonly notKnown?: string;
}

/** Vehicles that were sent. */
export interface SentUpload {
  readonly rowIds: readonly number[];
  /** The ids of the vehicles that were there before. */
  readonly former: readonly number[];
  readonly sentAt: number;
}

interface AddReply {
  readonly failedVehicles: readonly Vehicle[];
}

/** Saves the vehicles of an upload: the account's own ones are updated, the others added. */
@Service()
export class VehicleUploadService {
  private readonly userService = inject(UserService);
  private readonly askOnce = inject(AskOnce);
  /** The ids that were there before an upload of which nobody knows what became of it. */
  private beforeUnknown: readonly number[] | null = null;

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
    // Their owner's list shows them from now on.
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
    const former = this.beforeUnknown ?? own.flatMap(({ id }) => id ?? []);
    let missing: readonly Vehicle[] = vehicles;
    const outcome = await this.askOnce.ask<AddReply>({
      what: 'your upload',
      place: 'your vehicles',
      // What an earlier upload has brought after all is not sent again.
      before: async () => {
        if (this.beforeUnknown) missing = (await this.missingOf(vehicles, former)) ?? vehicles;
        return missing.length > 0 ? null : done({ failedVehicles: [] });
      },
      send: () => from(this.post(missing)),
      look: () => this.lookFor(missing, former),
      isCostly: true,
    });
    this.beforeUnknown = outcome.is === 'unknown' ? former : null;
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
    const look = () => this.lookFor(vehicles, former);
    const traces = { what: 'your upload', place: 'your vehicles', look };
    const outcome = await this.askOnce.find<AddReply>(traces, sentAt);
    this.beforeUnknown = outcome.is === 'unknown' ? former : null;
    if (outcome.is === 'unknown') return { notKnown: outcome.message };
    const isMissing = areAmong(vehicles, outcome.is === 'done' ? outcome.answer.failedVehicles : vehicles);
    return Object.groupBy(rows, (_, position) => (isMissing[position] ? 'failedAdds' : 'saved'));
  }

  /** Answers which vehicles were refused. A reply that doesn't tell leaves it open. */
  private async post(vehicles: readonly Vehicle[]): Promise<AddReply & ApiResponse> {
    const reply = await replyOf(this.userService.addVehicles({ vehicles }, COMPONENT));
    const told = reply.failedVehicles ?? [];
    const isRefused = areAmong(vehicles, told);
    const failedVehicles = vehicles.filter((_, position) => isRefused[position]);
    const isPartial = reply.responseCode === RESPONSE_CODE.PARTIAL_SUCCESS;
    const isUntold = failedVehicles.length < told.length || (isPartial && told.length === 0);
    const responseCode = isUntold
      ? RESPONSE_CODE.PARTIAL_SUCCESS
      : told.length > 0
        ? RESPONSE_CODE.SUCCESS
        : reply.responseCode;
    return { ...reply, responseCode, failedVehicles } as AddReply & ApiResponse;
  }

  private async lookFor(
    vehicles: readonly Vehicle[],
    former: readonly number[],
  ): Promise<Outcome<AddReply> | null> {
    const found = await lookForAll(vehicles, () => this.missingOf(vehicles, former));
    return found?.is === 'done' ? done({ failedVehicles: found.answer }) : found;
  }

  /** Those that have not been added. Null when that can't be found out. */
  private async missingOf(
    vehicles: readonly Vehicle[],
    former: readonly number[],
  ): Promise<readonly Vehicle[] | null> {
    const reply = await replyOf(this.userService.getVehicles(COMPONENT));
    if (!isDone(reply)) return null;
    const isThere = areAmong(
      vehicles,
      (reply.vehicles ?? []).filter(({ id = 0 }) => !former.includes(id)),
    );
    return vehicles.filter((_, position) => !isThere[position]);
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
      what: 'your upload',
      place: 'your vehicles',
      record: `vehicle ${vehicleId}`,
      send: () => from(this.postUpdate(body)),
      look: async () => {
        const reply = await replyOf(this.userService.fetchVehicle({ vehicleId }));
        if (!isDone(reply)) return null;
        return reply.vehicle && isKept(reply.vehicle, body) ? done({}) : failed();
      },
    });
  }

  /** A refused vehicle may be named in any reply. */
  private async postUpdate(vehicle: Vehicle): Promise<Partial<AddReply> & ApiResponse> {
    const reply = await replyOf(this.userService.updateVehicle(vehicle, 'bulk-vehicle'));
    const isNamed = !!reply.failedVehicles?.length;
    return { ...reply, ...(isNamed && { responseCode: RESPONSE_CODE.SUCCESS }) } as ApiResponse;
  }
}

const textOf = (...fields: readonly unknown[]) => fields.map((field) => field || '').join();

const isKept = (found: Vehicle, sent: Vehicle) =>
  !found.inactive && textOf(found.label, found.mileage) === textOf(sent.label, sent.mileage);

/** One that was described by hand is perhaps known by no more than that. */
function traitsOf(vehicle: Vehicle): readonly string[] {
  const { year, make, model, label, mileage } = vehicle;
  const marks = marksOf(vehicle);
  return marks.length > 0 ? marks : [textOf(year, make, model, label, mileage).toUpperCase()];
}

/** Which vehicles the others have, too. Each of those stands for one. */
function areAmong(vehicles: readonly Vehicle[], others: readonly Vehicle[]): readonly boolean[] {
  const left = others.map(traitsOf);
  return vehicles.map((vehicle) => {
    const [surest] = traitsOf(vehicle);
    const position = left.findIndex((one) => one.includes(surest));
    if (position >= 0) left.splice(position, 1);
    return position >= 0;
  });
}
