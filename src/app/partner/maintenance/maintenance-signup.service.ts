/*
 * Gives the signup logic of `PartnerSignup` the maintenance programme to work with.
 */
import { Service } from '@angular/core';
import { PartnerSignup } from '../signup/partner-signup';
import { maintenance } from '../signup/programme';

@Service()
export class MaintenanceSignupService extends PartnerSignup {
  readonly programme = maintenance;
}
