import type { Routes } from '@angular/router';
import { toCome } from '../shared/not-there-yet/pages-to-come';
import { DynamicFlowComponent } from './dynamic-flow/dynamic-flow.component';
import type { StepName } from './flow/step-names';

const signedInSteps: readonly StepName[] = [
  'vehicle',
  'location',
  'services',
  'add_ons',
  'schedule',
  'payment',
  'confirm',
];

const visitorSteps: readonly StepName[] = [
  'zip',
  'vehicle',
  'services',
  'add_ons',
  'location',
  'schedule',
  'payment',
  'create_account',
  'confirm',
];

const partnerSteps: readonly StepName[] = [
  'vehicle',
  'services',
  'location',
  'schedule',
  'create_account',
  'confirm',
];

const partnerPage = 'qm-user/:postalCode/:providerId/:selectedTime/:customerType';

export const bookRoutes: Routes = [
  { path: '', pathMatch: 'full', component: DynamicFlowComponent, data: { steps: signedInSteps } },
  { path: 'newuser', component: DynamicFlowComponent, data: { steps: visitorSteps } },
  { path: 'qm-user', component: DynamicFlowComponent, data: { steps: partnerSteps } },
  { path: partnerPage, component: DynamicFlowComponent, data: { steps: partnerSteps } },
  ...toCome('s', 's/newuser', 'bulk-quote', 'fleet'),
];
