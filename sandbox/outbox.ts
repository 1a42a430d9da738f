/** An e-mail that the real services would have sent. Here it is shown to the developer. */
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
