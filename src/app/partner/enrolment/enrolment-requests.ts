import { HttpHeaders } from '@angular/common/http';
import { Service } from '@angular/core';
import { Observable, throwError } from 'rxjs';
import type { UserData } from '../../core/records/user-data';
import type { Credentials } from '../../core/requests/base-request.service';
import { RequestFailure } from '../../core/requests/http-failure';
import type { BackendLoginReply, LoginCredentials } from '../../core/session/sign-in-result';
import { UserRequests } from '../../core/user/user-requests';
import type { EnrollRequest } from '../membership/membership';

/**
 * The requests of an enrolment. They use the new account's token although nobody has signed in to it. Their errors
 * don't lead to another page, since the form shows them.
 */
@Service()
export class EnrolmentRequests extends UserRequests {
  override readonly selectedRoleOrgContext = null;

  /** The token of the new account, once there is one. */
  token = '';

  readonly enroll = this.directCall<EnrollRequest>('/user/enrollmember');
  /** Checks the password of an account without opening a session. */
  readonly authenticate = this.directCall<LoginCredentials, BackendLoginReply>('/user/login', {
    credentials: 'client',
  });
  readonly getAccount = this.directCall<{ userId: number }, { user?: UserData }>('/user/getuser');

  override handleError(failure: unknown): Observable<never> {
    return throwError(() => new RequestFailure(failure));
  }

  protected override headers(credentials: Credentials): { headers: HttpHeaders } {
    if (credentials !== 'user' || !this.token) return super.headers(credentials);
    const { headers } = super.headers('client');
    return { headers: headers.set('Authorization', `Bearer ${this.token}`) };
  }
}
