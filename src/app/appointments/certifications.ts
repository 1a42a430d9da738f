/*
 * Turns the flags of a technician's profile that are set into the names to display, in the order
 * of the table.
 */
import type { TechnicianProfile } from '../core/records/technician';

/**
 * `as const` keeps the flags as literal types, so the compiler checks `profile[flag]`.
 */
const TECHNICIAN_CERTIFICATIONS = [
  ['certAse', 'ASE Certified'],
  ['certMasterTech', 'Certified Master Technician'],
  ['certAllData', 'ALLDATA Certified Automotive Information Specialist'],
  ['certAC', 'A/C Certified'],
  ['certEmissions', 'Emissions Certified'],
  ['certACDelco', 'ACDelco Certified'],
] as const;

export function certificationsOf(profile: TechnicianProfile): readonly string[] {
  return TECHNICIAN_CERTIFICATIONS.filter(([flag]) => profile[flag]).map(([, name]) => name);
}
