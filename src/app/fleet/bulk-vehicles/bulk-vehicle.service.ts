import { computed, inject, linkedSignal, Service, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { fromEvent, Subscription } from 'rxjs';
import { BULK_VEHICLE_TABLE, SELECTOR_TYPES } from '../../core/constants/fleet';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import type { Vehicle } from '../../core/records/vehicle';
import { LONGEST_REQUEST, REQUEST_TIMEOUT } from '../../core/requests/call';
import { replyOf } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import { UserService } from '../../core/user/user.service';
import { randomString } from '../../core/utilities/random';
import { storeInTab, restoreFromTab } from '../../core/utilities/tab-record';
import type { ErrorRecord } from '../../shared/errors/error-record';
import {
  BulkVehicleRow,
  duplicates,
  isIdentified,
  lacksResult,
  lookupEntries,
  numbered,
  rowsFromText,
  SelectorType,
  Verdict,
  withoutResult,
  withResults,
  withStorableEdits,
  withStoredEdits,
} from './bulk-vehicle-row';
import type { VehicleFile } from './csv-format';
import { SocketService } from './socket.service';
import { SentUpload, UploadOutcome, VehicleUploadService } from './vehicle-upload.service';

const STORED = 'bulkVehicles';

const socketProblem: ErrorRecord = {
  header: 'Uh oh!',
  message: 'We had a problem with your request. Please refresh the page and try again.',
};
const lookupFailed: ErrorRecord = { header: 'Oops!', message: 'Vehicle lookup failed. Please try again.' };

const noTexts: Readonly<Record<SelectorType, string>> = { VIN: '', 'License plate': '' };

/** A look-up that is under way. Its results arrive in the reply, on the websocket, or both. */
interface Lookup {
  readonly identifier: string;
  readonly isConfirmed: boolean;
  readonly isStreaming: boolean;
  readonly hasReplied: boolean;
  /** Whether it repeats an earlier look-up that was incomplete. */
  readonly isRepeated: boolean;
}

const finished: Lookup = {
  identifier: 'before the reload',
  isConfirmed: true,
  isStreaming: false,
  hasReplied: true,
  isRepeated: true,
};

/** What is stored for a reload. */
interface StoredUpload {
  readonly userId: number | null;
  readonly selectorType: SelectorType;
  readonly texts: Readonly<Record<SelectorType, string>>;
  readonly file: VehicleFile | null;
  readonly rows: readonly BulkVehicleRow[];
  readonly isTableOpen: boolean;
  readonly isIncomplete: boolean;
  readonly sent: SentUpload | null;
}

/**
 * Holds the vehicles of an upload, from the entered text until they are saved. The user finds them again after another
 * page, a reload or a new sign-in.
 */
@Service()
export class BulkVehicleService {
  private readonly userService = inject(UserService);
  private readonly authService = inject(AuthService);
  private readonly socketService = inject(SocketService);
  private readonly vehicleUpload = inject(VehicleUploadService);

  readonly selectorType = signal<SelectorType>(SELECTOR_TYPES.VIN);
  /** The text in the field of each mode. */
  readonly texts = signal(noTexts);
  readonly file = signal<VehicleFile | null>(null);
  readonly rows = signal<readonly BulkVehicleRow[]>([]);
  readonly error = signal<ErrorRecord | null>(null);
  /** What is wrong with the vehicles that were to be saved. */
  readonly saveError = signal<ErrorRecord | null>(null);
  readonly isSaving = signal(false);
  /** The vehicles that were sent last, until it is known what became of them. */
  private readonly sent = signal<SentUpload | null>(null);
  private userId = this.authService.getUserIdFromToken();

  private readonly lookup = signal<Lookup | null>(null);
  private stream?: Subscription;

  /** The rows of the file that don't identify a vehicle. */
  readonly unreadRows = computed(() => {
    const { vehicles = [], unreadable = [] } = this.file() ?? {};
    const nameless = vehicles.filter(({ vehicle }) => !isIdentified(vehicle, this.selectorType()));
    return [...unreadable, ...nameless.map(({ row }) => row)].toSorted((one, other) => one - other);
  });
  readonly duplicates = computed(() => duplicates(this.rows(), this.selectorType()));
  /** The rows for which the look-up has a result. */
  readonly answered = computed(() => this.rows().filter(({ verdict }) => verdict));
  readonly counts = computed(() => {
    const count = (wanted: Verdict) => this.rows().filter(({ verdict }) => verdict === wanted).length;
    return {
      new: count('new'),
      existing: count('existing'),
      existingFleetVehicle: count('existingFleetVehicle'),
      failed: count('failed'),
    };
  });
  readonly selected = computed(() => this.rows().filter((row) => this.isSelectable(row) && !row.unticked));
  /** Vehicles without a complete result. A plate without its state can't be looked up, and is left out. */
  readonly toLookUp = computed(() => lookupEntries(this.rows().filter(lacksResult), this.selectorType()));

  /** True once the look-up has ended. */
  readonly isFinished = computed(() => {
    const lookup = this.lookup();
    return !!lookup?.hasReplied && (!lookup.isStreaming || this.toLookUp().length === 0);
  });
  /** The table is shown once a page is full or the look-up has ended. Later results don't hide it again. */
  readonly showTable = linkedSignal<{ readonly identifier?: string; readonly isReady: boolean }, boolean>({
    source: () => {
      const { identifier, isRepeated } = this.lookup() ?? {};
      const hasFullPage = this.counts().new >= BULK_VEHICLE_TABLE.PAGE_SIZE;
      return { identifier, isReady: !!identifier && (isRepeated || this.isFinished() || hasFullPage) };
    },
    computation: ({ identifier, isReady }, former) =>
      isReady || (!!former?.value && former.source.identifier === identifier),
  }).asReadonly();
  readonly busy = computed(() => !!this.lookup() && !this.showTable() && !this.error());

  constructor() {
    this.restore(restoreFromTab<StoredUpload>(STORED));
    // The last event that a page receives before a reload.
    fromEvent(document, 'visibilitychange')
      .pipe(takeUntilDestroyed())
      .subscribe(() => document.hidden && this.store());
    this.authService.userChanges.subscribe(() => {
      this.breakOffLookup();
      this.userId = this.authService.getUserIdFromToken() ?? this.userId;
    });
    this.authService.departures.subscribe(() => this.clear());
  }

  isSelectable(row: BulkVehicleRow): boolean {
    const isUsable = row.verdict === 'existing' || (row.verdict === 'new' && !lacksResult(row));
    return isUsable && !this.duplicates().has(row.id);
  }

  enter(text: string): void {
    const type = this.selectorType();
    this.texts.update((texts) => ({ ...texts, [type]: text }));
    this.file.set(null);
    this.resetRows();
  }

  /**
   * Changes the mode. The text entered in that mode appears again, and a file's vehicles are looked up in the new way.
   */
  changeType(type: SelectorType): void {
    this.selectorType.set(type);
    this.resetRows();
  }

  useFile(file: VehicleFile): void {
    this.file.set(file);
    this.resetRows();
  }

  /** Makes new rows of what the user has entered. The results for the former ones no longer matter. */
  private resetRows(): void {
    this.endLookup();
    this.saveError.set(null);
    this.sent.set(null);
    const type = this.selectorType();
    const vehicles = this.file()?.vehicles.map(({ vehicle }) => vehicle);
    this.rows.set(
      vehicles
        ? numbered(vehicles.filter((vehicle) => isIdentified(vehicle, type)))
        : rowsFromText(this.texts()[type], type),
    );
  }

  /** Changes a row. Does nothing if the row has been replaced in the meantime. */
  change({ submittedVehicle }: BulkVehicleRow, changes: Partial<BulkVehicleRow>): void {
    this.rows.update((rows) =>
      rows.map((row) => (row.submittedVehicle === submittedVehicle ? { ...row, ...changes } : row)),
    );
  }

  /** Returns the row with the latest changes. A field may have changed it just before the button was pressed. */
  current(row: BulkVehicleRow): BulkVehicleRow {
    return this.rows().find(({ submittedVehicle }) => submittedVehicle === row.submittedVehicle) ?? row;
  }

  edit(row: BulkVehicleRow, changes: Vehicle): void {
    this.change(row, { edits: { ...this.current(row).edits, ...changes } });
  }

  /** Marks a failed row as corrected, and selects it. Returns false if that had happened before. */
  repair(row: BulkVehicleRow, changes: Partial<BulkVehicleRow>): boolean {
    if (this.current(row).verdict !== 'failed') return false;
    this.change(row, {
      verdict: 'new',
      isCompared: true,
      repaired: true,
      editing: false,
      unticked: false,
      ...changes,
    });
    return true;
  }

  /** Sends the vehicles to the backend. Saved ones are removed from the rows, so that they aren't sent again. */
  save(rows: readonly BulkVehicleRow[]): Promise<UploadOutcome> {
    const { vehicles = [] } = this.userService.user();
    const former = this.sent()?.former ?? vehicles.flatMap(({ id }) => id ?? []);
    this.sent.set({ rowIds: rows.map(({ id }) => id), former, sentAt: Date.now() });
    return this.settle(this.vehicleUpload.send(rows));
  }

  /** Finds out what became of vehicles that were sent before a reload. Returns null if there were none. */
  findSaved(): Promise<UploadOutcome> | null {
    const sent = this.sent();
    if (!sent || this.isSaving()) return null;
    const rows = this.rows().filter(({ id }) => sent.rowIds.includes(id));
    return this.settle(this.vehicleUpload.find(rows, sent));
  }

  private async settle(saving: Promise<UploadOutcome>): Promise<UploadOutcome> {
    this.saveError.set(null);
    this.isSaving.set(true);
    const outcome = await saving;
    this.isSaving.set(false);
    if (!outcome.notKnown) this.sent.set(null);
    const ids = new Set(outcome.saved.map(({ id }) => id));
    // A vehicle that somebody else has added meanwhile is no longer new.
    const verdicts = new Map(outcome.failedAdds.map(({ id, verdict }) => [id, verdict]));
    this.rows.update((rows) =>
      rows
        .filter(({ id }) => !ids.has(id))
        .map((row) => ({ ...row, verdict: verdicts.get(row.id) ?? row.verdict })),
    );
    return outcome;
  }

  /** Removes everything that was entered, so that the next upload begins empty. */
  clear(): void {
    this.texts.set(noTexts);
    this.file.set(null);
    this.resetRows();
  }

  /** Looks up all rows again. */
  lookUp(): Promise<void> {
    this.rows.update((rows) => rows.map(({ id, submittedVehicle }) => ({ id, submittedVehicle })));
    return this.lookUpRows(false);
  }

  /** Repeats the look-up for vehicles whose results were lost with the connection. */
  lookUpMissing(): Promise<void> {
    return this.lookUpRows(true);
  }

  private async lookUpRows(isRepeated: boolean): Promise<void> {
    this.endLookup();
    const identifier = randomString(12);
    this.lookup.set({ identifier, isConfirmed: false, isStreaming: true, hasReplied: false, isRepeated });
    if (!(await this.openStream(identifier))) return;

    const asked = new Set(this.rows().flatMap((row) => (lacksResult(row) ? row.id : [])));
    const request = { vehicles: this.toLookUp(), socketEventIdentifier: identifier };
    const limit = request.vehicles.length > BULK_VEHICLE_TABLE.PAGE_SIZE ? LONGEST_REQUEST : REQUEST_TIMEOUT;
    const call = this.userService.lookupVehicles(request, 'bulk-vehicle-service');
    const reply = await replyOf(call.within(limit));
    if (!this.isOpen(identifier)) return;
    if (!reply.responseCode && this.answered().length > 0) {
      // The reply is lost, but the websocket still brings results. They can be compared with the next look-up.
      this.updateLookup({ hasReplied: true });
      return void this.endSilentStream(identifier);
    }
    if (reply.responseCode !== RESPONSE_CODE.SUCCESS) {
      this.breakOffLookup();
      return this.error.set(lookupFailed);
    }
    this.addResults(reply.vehicles, 'new');
    this.addResults(reply.existingVehicles, 'existing');
    this.addResults(reply.failedLookupVehicles, 'failed');
    this.addResults(reply.existingFleetVehicles, 'existingFleetVehicle');
    this.rows.update((rows) => rows.map((row) => (asked.has(row.id) ? { ...row, isCompared: true } : row)));
    this.updateLookup({ hasReplied: true });
    void this.endSilentStream(identifier);
  }

  /** Gives up the missing results once none has come for a while. */
  private async endSilentStream(identifier: string): Promise<void> {
    const isWaiting = () => this.isOpen(identifier) && !this.isFinished();
    let answered = -1;
    while (isWaiting() && this.answered().length > answered) {
      answered = this.answered().length;
      await new Promise((resolve) => setTimeout(resolve, REQUEST_TIMEOUT));
    }
    if (!isWaiting()) return;
    this.updateLookup({ isStreaming: false });
    this.stream?.unsubscribe();
  }

  /**
   * Resolves with true once results can arrive, or with false if the connection has failed or another look-up has
   * begun.
   */
  private openStream(identifier: string): Promise<boolean> {
    return new Promise((resolve) => {
      const end = (hasFailed: boolean) => {
        const isLost = this.isOpen(identifier) && (hasFailed || !this.lookup()?.isConfirmed);
        if (isLost) this.error.set(socketProblem);
        if (this.isOpen(identifier)) this.updateLookup({ isStreaming: false });
        resolve(false);
      };
      const event = { name: 'user.bulkVehicleLookup', params: { socketEventIdentifier: identifier } };
      this.stream = this.socketService.subscribe(event).subscribe({
        next: ({ response, body }) => {
          if (response === 'subscribed') {
            this.updateLookup({ isConfirmed: true });
            resolve(true);
          }
          if (body?.vehicle) this.addResults([body.vehicle], body.success ? 'new' : 'failed');
        },
        error: () => end(true),
        complete: () => end(false),
      });
      this.stream.add(() => resolve(false));
    });
  }

  private addResults(vehicles: readonly Vehicle[] | undefined, verdict: Verdict): void {
    const results = (vehicles ?? []).map((vehicle) => ({ vehicle, verdict }));
    this.rows.update((rows) => withResults(rows, this.selectorType(), results));
  }

  private isOpen(identifier: string): boolean {
    return this.lookup()?.identifier === identifier;
  }

  private updateLookup(changes: Partial<Lookup>): void {
    this.lookup.update((lookup) => lookup && { ...lookup, ...changes });
  }

  /** Stops the look-up. The table stays if it is open, since the user may already be working in it. */
  private breakOffLookup(): void {
    if (this.showTable()) this.updateLookup({ isStreaming: false, hasReplied: true });
    else this.endLookup();
    this.stream?.unsubscribe();
  }

  private endLookup(): void {
    this.lookup.set(null);
    this.error.set(null);
    this.stream?.unsubscribe();
  }

  private store(): void {
    const rows = this.rows().map(withStorableEdits);
    const upload: StoredUpload = {
      userId: this.userId,
      selectorType: this.selectorType(),
      texts: this.texts(),
      file: this.file(),
      rows,
      isTableOpen: this.showTable(),
      isIncomplete: !!this.lookup() && !this.isFinished() && !this.error(),
      sent: this.sent(),
    };
    if (rows.length === 0) storeInTab(STORED, null);
    // If the browser has no room for everything, the results are left out. They need most of the room, and can be
    // looked up again.
    else if (!storeInTab(STORED, upload))
      storeInTab(STORED, { ...upload, rows: rows.map(withoutResult), isIncomplete: !!this.lookup() });
  }

  private restore(upload: StoredUpload | null): void {
    if (!upload || upload.userId !== this.userId) return;
    this.selectorType.set(upload.selectorType);
    this.texts.set(upload.texts);
    this.file.set(upload.file);
    this.rows.set(upload.rows.map(withStoredEdits));
    this.sent.set(upload.sent);
    if (upload.isTableOpen) this.lookup.set(finished);
    if (upload.isIncomplete) void this.lookUpRows(upload.isTableOpen);
  }
}
