import type { PhoneShell } from '../../platform/phone-shell/phone-shell';
import { vinOfBarcode } from './vin';

/** Reads a VIN with the phone's camera. Returns null if it finds none, or if the user doesn't accept it. */
export async function scanVin(phoneShell: PhoneShell, entered: string): Promise<string | null> {
  const scan = await phoneShell.scanBarcode();
  if ('failure' in scan) {
    alert(scan.failure === 'no scanner' ? 'Bummer! VIN scan failed' : 'Unable to extract VIN');
    return null;
  }
  const vin = vinOfBarcode(scan.text);
  if (!vin) return null;
  const isDoubtful = vin.length !== 17 || (!!entered && entered.trim() !== vin);
  const question = `There was a problem with the scanned vin: ${vin}, Do you want to accept?`;
  return !isDoubtful || confirm(question) ? vin : null;
}
