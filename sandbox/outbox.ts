/** What the real services would have sent by e-mail: shown to the developer instead. */
export interface Message {
  readonly to: string;
  readonly subject: string;
  readonly code?: string;
  /** A path of the client. */
  readonly link?: string;
}

export class Outbox {
  readonly messages: Message[] = [];

  send(message: Message): void {
    this.messages.push(message);
    console.log(`To ${message.to}: ${message.subject} ${message.code ?? message.link ?? ''}`);
  }
}
