import type { Exchange } from '../exchange.ts';
import { send } from '../http.ts';

/** Sends the file that the phone app puts beside the client. Here it only reports that the phone is ready. */
export function answerPhoneApp({ response }: Exchange): void {
  const script = `addEventListener('load', () => document.dispatchEvent(new Event('deviceready')));\n`;
  send(response, 200, 'text/javascript', script);
}
