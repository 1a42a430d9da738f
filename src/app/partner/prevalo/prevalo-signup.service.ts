/*
 * Does what PartnerSignup does, with prevalo fixed as its programme.
 */
import { Service } from '@angular/core';
import { PartnerSignup } from '../signup/partner-signup';
import { prevalo } from '../signup/programme';

@Service()
export class PrevaloSignupService extends PartnerSignup {
  readonly programme = prevalo;
}
