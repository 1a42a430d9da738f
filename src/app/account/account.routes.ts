import { toComeSignedIn } from '../shared/not-there-yet/pages-to-come';

export const accountRoutes = toComeSignedIn('', 'invoices', 'invoice/:id', 'approvallimits', 'switchaccount');

export const notificationsRoutes = toComeSignedIn('');

export const discountsRoutes = toComeSignedIn('');

export const feedbackRoutes = toComeSignedIn('');

export const offersRoutes = toComeSignedIn('');
