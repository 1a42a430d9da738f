import { Service } from '@angular/core';
import { getChecklistItemCategory } from './checklists';
import * as dates from './dates';
import { DeviceStorage } from './device-storage';
import { isEmpty, isNotEmpty } from './emptiness';
import { consoleLog } from './log';
import * as markets from './markets';
import { getCurrencySymbol } from './money';
import * as page from './page';
import { createNewJobRequestObjectWithService, separatePartnerJobRequests } from './partner-requests';
import { downloadPdf } from './pdf';
import { mask, phoneNumberCheck } from './phone-numbers';
import { generatePassword, randomString } from './random';
import { deepCopy, setError } from './records';
import { getRandomizeReferralSources } from './referral-sources';
import { ZIP_REGEXP } from './zip-codes';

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
  getRandomizeReferralSources,
  createNewJobRequestObjectWithService,
  separatePartnerJobRequests,
  getChecklistItemCategory,
  setError,
  downloadPdf,
  deepCopy,
  consoleLog,
  mask,
  ZIP_REGEXP,
};

/** A store that has the tools itself and hands them to its instances. */
const Toolbox = class extends DeviceStorage {} as typeof tools & (new () => typeof tools & DeviceStorage);
Object.assign(Toolbox, tools);
Object.assign(Toolbox.prototype, tools);

/** What the client keeps on this device, and the small tools that can also be imported one by one. */
@Service()
export class UtilitiesService extends Toolbox {
  static phoneNumberCheck = phoneNumberCheck;

  /** An empty number passes: whether one is required is the form's own rule. */
  phoneNumberCheck(text: string | null | undefined): boolean {
    return isEmpty(text) || phoneNumberCheck(text);
  }
}
