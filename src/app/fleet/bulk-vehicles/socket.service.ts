import { inject, Service } from '@angular/core';
import { defer, Observable, switchMap, takeWhile, timeout } from 'rxjs';
import { webSocket } from 'rxjs/webSocket';
import type { Vehicle } from '../../core/records/vehicle';
import { REQUEST_TIMEOUT } from '../../core/requests/call';
import { tidied } from '../../core/requests/tidy-record';
import { AuthService } from '../../core/session/auth.service';
import { SETTINGS } from '../../platform/settings';

/** The backend drops connections that are silent for ten minutes. */
const KEEP_ALIVE_EVERY = 570_000;

interface SocketEvent {
  readonly name: string;
  readonly params?: Readonly<Record<string, string>>;
}

export interface SocketReply {
  readonly response?: 'subscribed' | 'unsubscribed' | 'disconnected';
  readonly body?: { readonly vehicle?: Vehicle; readonly success?: boolean };
}

/**
 * Receives messages that the backend sends by itself. Each subscription has its own connection, which is closed with
 * it.
 */
@Service()
export class SocketService {
  private readonly settings = inject(SETTINGS);
  private readonly authService = inject(AuthService);

  /**
   * Returns the messages about an event. The observable completes when the backend has no more of them, and fails if
   * the connection is lost, or if the first message doesn't come in time.
   */
  subscribe(event: SocketEvent): Observable<SocketReply> {
    return defer(() => this.authService.currentToken()).pipe(
      switchMap((token) => this.replies(event, token)),
      timeout({ first: REQUEST_TIMEOUT }),
      takeWhile(({ response }) => response !== 'unsubscribed' && response !== 'disconnected'),
    );
  }

  private replies(event: SocketEvent, token: string | null): Observable<SocketReply> {
    return new Observable((subscriber) => {
      const socket = webSocket<object>({ url: this.settings.ws_endpoint, deserializer: replyFrom });
      subscriber.add(socket.subscribe(subscriber));
      socket.next({ action: 'subscribe', event, token });
      const keepAlive = setInterval(() => socket.next({ action: 'ack' }), KEEP_ALIVE_EVERY);
      subscriber.add(() => clearInterval(keepAlive));
    });
  }
}

/** An unreadable message counts as an empty one. */
function replyFrom({ data }: MessageEvent<string>): SocketReply {
  try {
    return tidied(JSON.parse(data) as SocketReply | null) ?? {};
  } catch {
    return {};
  }
}
