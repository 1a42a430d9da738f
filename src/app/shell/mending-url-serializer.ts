import { DefaultUrlSerializer, UrlTree } from '@angular/router';

/** What no decoder takes: a "%" that stands for itself, and letters in the code of an old mail program. */
const undecodable = /(%[89a-f][\da-f])+|%(?![\da-f]{2})/gi;

/** Links are written by hand, too. The router leads from one that it can't read to the home page. */
export class MendingUrlSerializer extends DefaultUrlSerializer {
  override parse(url: string): UrlTree {
    return super.parse(
      url.replace(undecodable, (part) => (isDecodable(part) ? part : part.replaceAll('%', '%25'))),
    );
  }
}

function isDecodable(part: string): boolean {
  try {
    // The build leaves out a call whose result nobody reads.
    return decodeURIComponent(part) !== '';
  } catch {
    return false;
  }
}
