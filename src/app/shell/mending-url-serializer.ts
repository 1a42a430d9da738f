import { DefaultUrlSerializer, UrlTree } from '@angular/router';

/**
 * Parts that can't be decoded: a "%" that is only a percent sign, and letters in the encoding of an old mail program.
 */
const undecodable = /(%[89a-f][\da-f])+|%(?![\da-f]{2})/gi;

/** Also reads addresses that were written by hand. The router would open the home page if it can't decode one. */
export class MendingUrlSerializer extends DefaultUrlSerializer {
  override parse(url: string): UrlTree {
    return super.parse(
      url.replace(undecodable, (part) => (isDecodable(part) ? part : part.replaceAll('%', '%25'))),
    );
  }
}

function isDecodable(part: string): boolean {
  try {
    // The build removes a call whose result is not used.
    return decodeURIComponent(part) !== '';
  } catch {
    return false;
  }
}
