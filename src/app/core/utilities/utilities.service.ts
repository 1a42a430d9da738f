import { inject, Service } from '@angular/core';
import { REFERRAL_SOURCES } from '../constants/status-tables';
import { getChecklistItemCategory } from './checklists';
import * as dates from './dates';
import { isEmpty, isNotEmpty } from './emptiness';
import { consoleLog } from './log';
import * as markets from './markets';
import { getCurrencySymbol } from './money';
import * as page from './page';
import { createNewJobRequestObjectWithService, separatePartnerJobRequests } from './partner-requests';
import { downloadPdf } from './pdf';
import { mask, phoneNumberCheck } from './phone-numbers';
import { generatePassword, randomString, shuffled } from './random';
import { deepCopy, setError } from './records';
import { StorageService } from './storage.service';

const tools = {
  ...dates,
  ...markets,
  ...page,
  isEmpty,
  isNotEmpty,
  reallyIsNaN: Number.isNaN,
  getCurrencySymbol,
  randomString,
  generatePassword,
  getRandomizeReferralSources: (): string[] => [...shuffled(REFERRAL_SOURCES), 'Other'],
  createNewJobRequestObjectWithService,
  separatePartnerJobRequests,
  getChecklistItemCategory,
  setError,
  downloadPdf,
  deepCopy,
  consoleLog,
  mask,
  ZIP_REGEXP: /^\d+$/,
};

/** A class that has the tools itself and hands them to its instances. */
const Toolbox = class {} as typeof tools & (new () => typeof tools);
Object.assign(Toolbox, tools);
Object.assign(Toolbox.prototype, tools);

/** The small tools that every part of the client uses. Those that need no store can be called on the class. */
@Service()
export class UtilitiesService extends Toolbox {
  private readonly storage = inject(StorageService);

  static phoneNumberCheck = phoneNumberCheck;

  /** An empty number passes: whether one is required is the form's own rule. */
  phoneNumberCheck(text: string | null | undefined): boolean {
    return isEmpty(text) || phoneNumberCheck(text);
  }

  getLocal(key: string): string | null {
    return this.storage.getLocal(key);
  }

  setLocal(key: string, value: string | number | boolean | null): void {
    this.storage.setLocal(key, value);
  }

  removeLocal(key: string): void {
    this.storage.removeLocal(key);
  }

  clearStorage(): void {
    this.storage.clearStorage();
  }
}
