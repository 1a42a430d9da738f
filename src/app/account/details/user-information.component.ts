/*
 * Renders one row per personal detail and swaps the shown value for a form while that row is being
 * edited. The rows for name, email and phone appear once the profile is known, while the password
 * row depends on the account status alone. Loading starts in the constructor and can be repeated
 * with the try-again button inside the error. The profile is provided by this component, so it
 * lives as long as the page does, and child components that inject it share the same instance.
 */
import { Component, computed, DestroyRef, inject, signal } from '@angular/core';
import { RouterLink } from '@angular/router';
import { ACCOUNT_STATUS } from '../../core/constants/users';
import { UserService } from '../../core/user/user.service';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';
import { TryAgainComponent } from '../../shared/errors/try-again.component';
import { PhoneNumberService } from '../../shared/phone-number/phone-number.service';
import { FullNamePipe } from '../../shared/pipes/full-name.pipe';
import { SettingRowComponent } from '../frame/setting-row.component';
import { PersonFormComponent } from './person-form.component';
import { Profile } from './profile';

/**
 * Shows the name, e-mail address and phone number of the signed-in user, and lets them change these and the password.
 */
@Component({
  selector: 'app-user-information',
  imports: [
    ErrorComponent,
    FullNamePipe,
    PersonFormComponent,
    RouterLink,
    SettingRowComponent,
    TryAgainComponent,
  ],
  providers: [Profile],
  template: `
    @let person = profile.person();
    <h2>User Information</h2>
    @if (error(); as error) {
      <app-error [error]="error">
        <app-try-again (pressed)="load()" />
      </app-error>
    }
    <div class="settings">
      @if (profile.isKnown()) {
        <app-setting-row #name label="Name">
          @if (name.editing()) {
            <app-person-form
              [fields]="['firstName', 'lastName']"
              (saved)="name.close(true)"
              (cancelled)="name.close()"
            />
          } @else {
            {{ person | fullName }}
          }
        </app-setting-row>
        <app-setting-row #email label="Email">
          @if (email.editing()) {
            <app-person-form [fields]="['email']" (saved)="email.close(true)" (cancelled)="email.close()" />
          } @else {
            {{ person.email }}
          }
        </app-setting-row>
        <app-setting-row #phone label="Phone">
          @if (phone.editing()) {
            <app-person-form [fields]="['phone']" (saved)="phone.close(true)" (cancelled)="phone.close()" />
          } @else {
            {{ person.phone }}
          }
        </app-setting-row>
      }
      @if (hasPassword()) {
        <app-setting-row label="Password">
          ••••••••
          <a rowAction class="link" routerLink="/resetpassword">Change Password</a>
        </app-setting-row>
      }
    </div>
  `,
  host: { class: 'card' },
})
export class UserInformationComponent {
  protected readonly profile = inject(Profile);
  private readonly destroyRef = inject(DestroyRef);
  private readonly user = inject(UserService).user;

  protected readonly error = signal<ErrorRecord | null>(null);
  /**
   * The row is hidden for the temporary status and shown for every other value. It follows the
   * user signal, so it appears without a reload when the status changes.
   */
  protected readonly hasPassword = computed(() => this.user().status !== ACCOUNT_STATUS.TEMPORARY);

  constructor() {
    // The forms need this service to parse the user's phone number.
    void inject(PhoneNumberService).load();
    // A constructor cannot wait, so the page is first drawn while the profile is still loading.
    void this.load();
  }

  protected async load(): Promise<void> {
    // Clearing first makes the old message and its button disappear while a new attempt runs.
    this.error.set(null);
    // A failure comes back as a value to show, and null stands for no error.
    const failure = await this.profile.load();
    // The user may have left the page during the request, so nothing is set on a destroyed
    // component.
    if (!this.destroyRef.destroyed) this.error.set(failure);
  }
}
