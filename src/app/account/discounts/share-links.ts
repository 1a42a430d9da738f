/*
 * Builds the addresses by which a user passes on a referral link: one for a web page, one for each
 * of three social networks and one for an e-mail. referralLink() comes first, and its result is
 * the input of the other two functions.
 */
import type { IconDefinition } from '@fortawesome/free-brands-svg-icons';
import { faFacebook } from '@fortawesome/free-brands-svg-icons/faFacebook';
import { faLinkedin } from '@fortawesome/free-brands-svg-icons/faLinkedin';
import { faTwitter } from '@fortawesome/free-brands-svg-icons/faTwitter';

const HASHTAG = 'vidadi';
const TITLE = 'Car repair at your door';

export interface ShareLink {
  readonly name: string;
  readonly icon: IconDefinition;
  readonly address: string;
}

/** The code may contain characters that would end the address. */
export const referralLink = (siteUrl: string, code: string) =>
  `${siteUrl}/referral/${encodeURIComponent(code)}`;

export function shareLinks(link: string): readonly ShareLink[] {
  // Escapes the first colon, the one after the scheme, so "https:" becomes "https%3A". The slashes
  // may stand in a query as they are.
  const url = link.replace(':', '%3A');
  const title = TITLE.replaceAll(' ', '%20');
  return [
    {
      name: 'Facebook',
      icon: faFacebook,
      address: `https://www.facebook.com/sharer/sharer.php?u=${url}`,
    },
    {
      name: 'Twitter',
      icon: faTwitter,
      address: `https://twitter.com/share?url=${url}&vi=vidadi&hashtags=${HASHTAG}&text=Car%20mechanics%20at%20your%20door!`,
    },
    {
      name: 'LinkedIn',
      icon: faLinkedin,
      address: `https://www.linkedin.com/shareArticle?url=${url}&mini=true&title=${title}`,
    },
  ];
}

/** Returns a link that opens the user's e-mail program with an invitation. */
export function emailLink(link: string): string {
  // The parts are paragraphs, joined by an empty line between each two.
  const body = [
    'Hi There!',
    "I found this great new service that lets you get your car serviced at your home or office! It's called Vidadi. " +
      "I've signed up and wanted to share it with you. Below is a link for $25 off your first service. They can do " +
      'almost all services including new brakes, tune-ups, no-starts, diagnostics and lots more.',
    `Use this link to get your discount: ${link}`,
    'I hope you find it as easy and convenient as I did!',
  ].join('\n\n');
  // encodeURI turns spaces into %20 and line breaks into %0A. It also escapes percent signs, so a
  // "%26" in the link becomes "%2526" and reads "%26" again once the e-mail program has decoded
  // the body.
  return `mailto:?subject=${encodeURI('Peace of Mind, Delivered!')}&body=${encodeURI(body)}`;
}
