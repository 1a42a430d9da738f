/*
 * Shows the dealer's landing page and passes two events to PyrelleVisit: the opening of the page
 * and the submission of the newsletter form. Both end in createProspect of that service, first
 * without an e-mail address and later with the one entered. The service keeps the referral id
 * between the two calls, so a submission after the credit has gone through carries it as well. The
 * component itself holds only the form and what the template displays.
 */
import { Component, inject, signal } from '@angular/core';
import { email, form, FormField, FormRoot, required } from '@angular/forms/signals';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatError, MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { RouterLink } from '@angular/router';
import { faInstagram } from '@fortawesome/free-brands-svg-icons/faInstagram';
import { faSquareFacebook } from '@fortawesome/free-brands-svg-icons/faSquareFacebook';
import { faSquareTwitter } from '@fortawesome/free-brands-svg-icons/faSquareTwitter';
import { faYoutube } from '@fortawesome/free-brands-svg-icons/faYoutube';
import { faAward } from '@fortawesome/free-solid-svg-icons/faAward';
import { faCalendarDays } from '@fortawesome/free-solid-svg-icons/faCalendarDays';
import { faGaugeHigh } from '@fortawesome/free-solid-svg-icons/faGaugeHigh';
import { faXmark } from '@fortawesome/free-solid-svg-icons/faXmark';
import { SETTINGS } from '../../platform/settings';
import { SiteLinkDirective } from '../../shared/links/site-link.directive';
import { describePage } from '../../shared/page-description';
import { SnackBarService } from '../../shared/snack-bar/snack-bar.service';
import { IconComponent } from '../../shared/widgets/icon.component';
import { PyrelleVisit } from './pyrelle-visit';

/** The landing page that we share with a tyre dealer. */
@Component({
  selector: 'app-pyrelle',
  imports: [
    IconComponent,
    FormField,
    FormRoot,
    MatButton,
    MatError,
    MatFormField,
    MatIconButton,
    MatInput,
    MatLabel,
    RouterLink,
    SiteLinkDirective,
  ],
  templateUrl: './pyrelle.component.html',
  styleUrl: './pyrelle.component.scss',
})
export class PyrelleComponent {
  protected readonly settings = inject(SETTINGS);
  private readonly visit = inject(PyrelleVisit);
  private readonly snackBar = inject(SnackBarService);

  /**
   * The action runs only when the fields pass their rules, and the form counts as submitting until
   * the returned promise settles.
   */
  protected readonly newsLetterForm = form(
    signal({ email: '' }),
    (path) => {
      // An empty address is caught by this rule, as the email rule accepts an empty value.
      required(path.email);
      email(path.email);
    },
    { submission: { action: () => this.createProspect() } },
  );
  protected readonly showStickyFooter = signal(true);
  protected readonly currentYear = new Date().getFullYear();
  protected readonly icons = { close: faXmark };
  protected readonly strengths = [
    { icon: faCalendarDays, name: 'Auto Repair On YOUR Schedule' },
    { icon: faAward, name: 'Full-Time Certified Mechanics' },
    { icon: faGaugeHigh, name: '1 year / 12,000 Mile Warranty' },
  ];
  /**
   * Reads this.settings while the fields are being initialised, so settings has to stay declared
   * above it.
   */
  protected readonly profiles = [
    { name: 'Facebook', icon: faSquareFacebook, address: this.settings.socialLinks.facebook },
    { name: 'YouTube', icon: faYoutube, address: this.settings.socialLinks.youTube },
    { name: 'Instagram', icon: faInstagram, address: this.settings.socialLinks.instagram },
    { name: 'Twitter', icon: faSquareTwitter, address: this.settings.socialLinks.twitter },
  ];

  constructor() {
    describePage('Vidadi - Pyrelle', 'Mobile car repair and maintenance, with an offer at Pyrelle stores');
    // Not awaited, so the page appears without waiting for the requests. The work belongs to the
    // service and goes on if this component is destroyed.
    void this.visit.credit();
  }

  private async createProspect(): Promise<void> {
    // Null means success. A failure gives a text that is never empty, because the service falls
    // back to a general message, so the ?? below picks the success text only for null.
    const problem = await this.visit.createProspect(this.newsLetterForm.email().value());
    this.snackBar.show(problem ?? 'Email successfully updated.', 3);
  }
}
