import { inject, Service } from '@angular/core';
import { defer } from 'rxjs';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import type { Vehicle } from '../../core/records/vehicle';
import type { Reply } from '../../core/requests/api-response';
import { Errands, Found } from '../../core/requests/errands';
import { answerOf, isDone, isSettled, replyOf } from '../../core/requests/reply-of';
import { fingerprint, SentErrand } from '../../core/requests/sent-errands';
import { UserService } from '../../core/user/user.service';
import { BulkVehicleRow, vehicleOf } from './bulk-vehicle-row';

const COMPONENT = 'bulk-vehicles';
/** Between two looks at what has arrived, in milliseconds. */
const PAUSE = 2_000;

/** Of rows that are in none of the lists nobody knows yet what became of them. */
export interface UploadOutcome {
  readonly saved: readonly BulkVehicleRow[];
  readonly failedAdds: readonly BulkVehicleRow[];
  readonly failedUpdates: readonly BulkVehicleRow[];
}

type AddReply = Reply<{ failedVehicles?: readonly Vehicle[] }>;

/** Saves the vehicles of an upload: the account's own ones are updated, the others added. */
@Service()
export class VehicleUploadService {
  private readonly userService = inject(UserService);
  private readonly errands = inject(Errands);

  async send(rows: readonly BulkVehicleRow[]): Promise<UploadOutcome> {
    const { known = [], added = [] } = Object.groupBy(rows, ({ verdict }) =>
      verdict === 'existing' ? 'known' : 'added',
    );
    const outcomes = await Promise.all([this.add(added), ...known.map((row) => this.update(row))]);
    // Their owner's list shows them from now on.
    void answerOf(this.userService.getUser());
    const all = (list: keyof UploadOutcome) => outcomes.flatMap((outcome) => outcome[list] ?? []);
    return { saved: all('saved'), failedAdds: all('failedAdds'), failedUpdates: all('failedUpdates') };
  }

  private async add(rows: readonly BulkVehicleRow[]): Promise<Partial<UploadOutcome>> {
    if (rows.length === 0) return {};
    const vehicles = rows.map(vehicleOf);
    const { failedVehicles } = await this.errands.run<AddReply, readonly string[]>({
      subject: 'add vehicles',
      wish: vehicles.map(markOf),
      place: 'your vehicles',
      former: () => this.userService.getCurrentUserData().vehicles?.flatMap(({ id }) => id ?? []) ?? [],
      // What an earlier upload has brought after all is not sent again.
      send: (earlier) => defer(() => this.post(earlier?.failedVehicles ?? vehicles)),
      find: (sent) => this.findAdded(sent, vehicles),
    });
    if (!failedVehicles) return {};
    const isRefused = areAmong(vehicles.map(markOf), failedVehicles);
    return {
      saved: rows.filter((_, position) => !isRefused[position]),
      failedAdds: rows.filter((_, position) => isRefused[position]),
    };
  }

  /** Answers which vehicles were refused. A reply that doesn't tell is as good as a lost one. */
  private async post(vehicles: readonly Vehicle[]): Promise<AddReply> {
    if (vehicles.length === 0) return { responseCode: RESPONSE_CODE.SUCCESS, failedVehicles: [] };
    const reply = await replyOf(this.userService.addVehicles({ vehicles }, COMPONENT));
    const told = reply.failedVehicles ?? [];
    const isRefused = areAmong(vehicles.map(markOf), told);
    const refused = vehicles.filter((_, position) => isRefused[position]);
    const isPartial = reply.responseCode === RESPONSE_CODE.PARTIAL_SUCCESS;
    if (refused.length < told.length || (isPartial && told.length === 0)) return {} as AddReply;
    const failedVehicles = told.length > 0 || isDone(reply) ? refused : vehicles;
    return { ...reply, failedVehicles } as AddReply;
  }

  /** The backend adds one after the other: it has ended when no more of them come. */
  private async findAdded(
    { wish, former }: SentErrand<readonly string[]>,
    vehicles: readonly Vehicle[],
  ): Promise<Found<AddReply>> {
    for (let before = 0; ;) {
      const reply = await replyOf(this.userService.getVehicles(COMPONENT));
      if (!isDone(reply)) return {};
      const added = (reply.vehicles ?? []).filter(({ id = 0 }) => !former?.includes(id));
      const count = areAmong(wish, added).filter(Boolean).length;
      if (count === 0) return null;
      if (count === wish.length || count === before) {
        const isThere = areAmong(vehicles.map(markOf), added);
        const failedVehicles = vehicles.filter((_, position) => !isThere[position]);
        return { responseCode: RESPONSE_CODE.SUCCESS, failedVehicles };
      }
      before = count;
      await new Promise((resolve) => setTimeout(resolve, PAUSE));
    }
  }

  /** Needs no errand: the same once more does no harm. */
  private async update(row: BulkVehicleRow): Promise<Partial<UploadOutcome>> {
    const { id: userId } = this.userService.getCurrentUserData();
    const body = { ...vehicleOf(row), inactive: false, userId };
    const reply = await replyOf(this.userService.updateVehicle(body, 'bulk-vehicle'));
    if (reply.failedVehicles?.length) return { failedAdds: [row] };
    if (isSettled(reply.responseCode))
      return reply.responseCode === RESPONSE_CODE.SUCCESS ? { saved: [row] } : { failedUpdates: [row] };
    const found = await answerOf(this.userService.fetchVehicle({ vehicleId: body.id ?? 0 }));
    return found?.vehicle && isKept(found.vehicle, body) ? { saved: [row] } : { failedUpdates: [row] };
  }
}

const textOf = (...fields: readonly unknown[]) => fields.map((field) => field || '').join();

const isKept = (found: Vehicle, sent: Vehicle) =>
  !found.inactive && textOf(found.label, found.mileage) === textOf(sent.label, sent.mileage);

/** What a vehicle is recognised by, the surest first; one that was described by hand perhaps by no more than that. */
function marksOf({ vin, license, state, ...rest }: Vehicle): readonly string[] {
  const identifiers = [vin, license && textOf(state, license)].filter((text) => !!text);
  const { year, make, model, label, mileage } = rest;
  const texts = identifiers.length > 0 ? identifiers : [textOf(year, make, model, label, mileage)];
  return texts.map((text) => fingerprint(String(text).toLowerCase()));
}

const markOf = (vehicle: Vehicle): string => marksOf(vehicle)[0];

/** Which of the marks the vehicles have. Each vehicle stands for one of them. */
function areAmong(marks: readonly string[], vehicles: readonly Vehicle[]): readonly boolean[] {
  const left = vehicles.map(marksOf);
  return marks.map((mark) => {
    const position = left.findIndex((one) => one.includes(mark));
    if (position >= 0) left.splice(position, 1);
    return position >= 0;
  });
}
