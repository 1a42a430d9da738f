import { Service, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { BehaviorSubject, catchError, distinctUntilChanged, firstValueFrom, map, Observable, of } from 'rxjs';
import { USER_EVENT_TYPE } from './constants/user-event-type';
import type { Reply } from './requests/api-response';
import { BaseRequestService } from './requests/base-request.service';
import { isEmpty } from './utilities/emptiness';
import { marketKey } from './utilities/markets';

/** The ids of the products that screens treat specially. */
export type ProductIds = Readonly<
  Partial<
    Record<
      | 'DIAGNOSTIC'
      | 'FLEET_DIAGNOSTIC'
      | 'RAVEVAV_USED_CAR_INSPECTION'
      | 'QVB_BATTERY_REPLACEMENT'
      | 'BATTERY_REPLACEMENT'
      | 'ADD_ON_OC'
      | 'FLEET_ADD_ON_OC'
      | 'TOWING',
      number
    >
  >
>;

export type CatalogEntryIds = Readonly<Partial<Record<'FLEET_CAR_WONT_START' | 'FLEET_DIAG', number>>>;

/** How long before and after its start time a job may begin in a market. */
export interface SchedulingWindow {
  /** The key of a market, or "default". */
  readonly market?: string;
  /** Hours before the start. */
  readonly pre?: number;
  /** Hours after the start. */
  readonly post?: number;
  /** It applies to fleets too. */
  readonly fleet?: boolean;
}

/** What the backend decides about the whole client. */
export interface AppConstants {
  readonly paymentInTheBookingFlow: boolean;
  readonly vinRequired: boolean;
  readonly zipLength: number;
  readonly fleetFeatures: boolean;
  readonly awsRegionUrl: string;
  readonly allowProviderSelection?: boolean;
  readonly supportedCountries?: readonly string[];
  readonly clientEnvironment?: string;
  readonly autoLogout?: boolean;
  readonly productIds?: ProductIds;
  readonly catalogEntryIds?: CatalogEntryIds;
  /** In dollars. */
  readonly preauthLimit?: number;
  readonly preauthEnabled?: boolean;
  readonly preauthFleet?: boolean;
  readonly schedulingWindows?: readonly SchedulingWindow[];
}

const defaults: AppConstants = {
  paymentInTheBookingFlow: true,
  vinRequired: true,
  zipLength: 5,
  fleetFeatures: true,
  awsRegionUrl: '',
};

/** The application constants, with default values until the backend has sent its own. Reading them is reactive. */
@Service()
export class ConstantsService extends BaseRequestService {
  private readonly constants = new BehaviorSubject(defaults);
  private readonly current = toSignal(this.constants, { requireSync: true });

  readonly APP_CONSTANTS: Observable<AppConstants> = this.constants.asObservable();

  private readonly areLoaded = signal(false);
  /** Whether the backend's constants are there. The default values lack the ids of the products. */
  readonly isLoaded = this.areLoaded.asReadonly();
  private loading: Promise<boolean> | null = null;

  /** Loads the constants unless they are there, and returns whether they are. All callers share one request. */
  loadMissing(): Promise<boolean> {
    if (this.isLoaded()) return Promise.resolve(true);
    this.loading ??= firstValueFrom(this.init()).finally(() => (this.loading = null));
    return this.loading;
  }

  /** Loads the constants and returns whether that worked. */
  init(): Observable<boolean> {
    return this.getApplicationConstants().pipe(
      map((reply) => {
        this.updateAppConstants({
          ...defaults,
          ...reply,
          zipLength: reply.zipLength ?? defaults.zipLength,
        });
        this.areLoaded.set(true);
        return true;
      }),
      catchError(() => of(false)),
    );
  }

  getApplicationConstants(): Observable<Reply<Partial<AppConstants>>> {
    const { GET_APPLICATION_CONSTANTS } = USER_EVENT_TYPE;
    return this.request('/user/getapplicationconstants', {}, '', GET_APPLICATION_CONSTANTS, true);
  }

  getAppConstants(): AppConstants {
    return this.current();
  }

  updateAppConstants(constants: AppConstants): void {
    this.constants.next(constants);
  }

  getProductIdValue(): ProductIds {
    return this.current().productIds ?? {};
  }

  getProductIdObservable(): Observable<ProductIds> {
    return this.constants.pipe(
      map(({ productIds }) => productIds ?? {}),
      distinctUntilChanged(),
    );
  }

  updateProductIds(productIds: ProductIds): void {
    this.updateAppConstants({ ...this.constants.value, productIds });
  }

  isProductAddOnOC(productId: number | null | undefined): boolean {
    const { ADD_ON_OC, FLEET_ADD_ON_OC } = this.getProductIdValue();
    return !isEmpty(productId) && [ADD_ON_OC, FLEET_ADD_ON_OC].includes(productId);
  }

  get CATALOG_ENTRY_ID(): CatalogEntryIds {
    return this.current().catalogEntryIds ?? {};
  }

  get PREAUTH_LIMIT(): number | undefined {
    return this.current().preauthLimit;
  }

  get PREAUTH_ENABLED(): boolean | undefined {
    return this.current().preauthEnabled;
  }

  get PREAUTH_FLEET(): boolean | undefined {
    return this.current().preauthFleet;
  }

  get ZIPCODE_LENGTH(): number {
    return this.current().zipLength;
  }

  /** Returns the window of the market, or else the one for all markets, or else an empty record. */
  getSchedulingWindow(market: string | null | undefined): SchedulingWindow {
    const windows = this.current().schedulingWindows ?? [];
    const key = marketKey(market ?? '');
    return (
      windows.find((window) => marketKey(window.market ?? '') === key) ??
      windows.find((window) => window.market?.toLowerCase() === 'default') ??
      {}
    );
  }
}
