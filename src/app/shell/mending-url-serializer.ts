import { DefaultUrlSerializer, UrlTree } from '@angular/router';

/** Parts that can't be decoded: a "%" that means itself, and letters in the encoding of an old mail program. */
const undecodable = /(%[89a-f][\da-f])+|%(?![\da-f]{2})/gi;

/** Some links are written by hand. The router would lead from an address that it can't decode to the home page. */
export class MendingUrlSerializer extends DefaultUrlSerializer {
  override parse(url: string): UrlTree {
    return super.parse(
      url.replace(undecodable, (part) => (isDecodable(part) ? part : part.replaceAll('%', '%25'))),
    );
  }
}

function isDecodable(part: string): boolean {
  try {
    // The result is used, since the build removes calls whose result is not.
    return decodeURIComponent(part) !== '';
  } catch {
    return false;
  }
}
