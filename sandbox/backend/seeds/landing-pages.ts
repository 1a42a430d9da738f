/*
 * Holds the texts and settings of the partners' landing pages, keyed by the last part of the
 * address, with shared defaults filled in by one helper.
 */
import type { LandingPageDetail } from '../../../src/app/core/records/landing-page-detail.ts';

/**
 * `more` is spread last, so it replaces any default: the warranty page passes `payerId: 88` and
 * loses the 0, but keeps the standard paragraph and footer.
 */
const page = (
  id: number,
  partnerId: number,
  header: string,
  more: Partial<LandingPageDetail>,
): LandingPageDetail => ({
  id,
  partnerId,
  payerId: 0,
  code: '',
  header,
  paragraph: 'Our technicians come to your home or office.',
  footer: 'Thank you for your trust.',
  imgLink: '',
  serviceMessage: '',
  singleService: false,
  ooaMessage: 'We are not in your area yet.',
  ooaLinkText: 'See where we are',
  ooaLinkUrl: '/zipcheck',
  ...more,
});

/** The co-branded landing pages by the last part of their address. */
export const landingPages: Readonly<Record<string, LandingPageDetail>> = {
  riviva: page(71, 1041, 'Welcome, Riviva customer!', { code: 'RIVIVA25' }),
  dovuzi: page(72, 1026, 'You bring the parts, we bring the tools', {}),
  wardellewarranty: page(73, 1042, 'Your warranty repair', { payerId: 88 }),
  'oil-change': page(74, 1043, 'Oil change at your door', {
    singleService: true,
    serviceMessage: 'Synthetic oil, filter and a free inspection.',
  }),
};
