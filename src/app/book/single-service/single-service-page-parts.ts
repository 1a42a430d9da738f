import { CartComponent } from '../../price/cart.component';
import { BreadcrumbBarComponent } from '../../shared/breadcrumb-bar/breadcrumb-bar.component';
import { IconComponent } from '../../shared/widgets/icon.component';
import { BookingLoginComponent } from '../booking/booking-login.component';
import { FullPageSpinnerComponent } from '../../shared/spinners/full-page-spinner.component';
import { WaitingTextComponent } from '../../shared/waiting-text/waiting-text.component';
import { StepCardComponent } from '../flow/step-card/step-card.component';

/** What single-service-page.html is made of. */
export const singleServicePageParts = [
  BookingLoginComponent,
  BreadcrumbBarComponent,
  CartComponent,
  IconComponent,
  FullPageSpinnerComponent,
  StepCardComponent,
  WaitingTextComponent,
];
