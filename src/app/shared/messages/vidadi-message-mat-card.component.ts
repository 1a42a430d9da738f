import { Component, input, model, OnInit, output, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import type { IconDefinition } from '@fortawesome/free-solid-svg-icons';
import { faCircleExclamation } from '@fortawesome/free-solid-svg-icons/faCircleExclamation';
import { IconComponent } from '../widgets/icon.component';

/** Shows a message among the cards of a page. It has a button if the user can do something about it. */
@Component({
  selector: 'app-vidadi-message-mat-card',
  imports: [IconComponent, MatButton],
  templateUrl: './vidadi-message-mat-card.component.html',
  styleUrl: './vidadi-message-mat-card.component.scss',
  host: { class: 'card' },
})
export class VidadiMessageMatCardComponent implements OnInit {
  readonly header = model<string | null>();
  readonly message = model<string | null>();
  readonly buttonText = model<string | null>();
  /** With "approval", the message is about a price that the customer has to approve. */
  readonly messageType = input<string | null>();
  readonly sendButtonClick = output();

  protected readonly icon = signal<IconDefinition | null>(null);

  ngOnInit(): void {
    if (this.messageType() !== 'approval') return;
    this.icon.set(faCircleExclamation);
    this.header.set('Quote Approval Required!');
    this.message.set("There's been a pricing change to your quote. Please approve.");
    this.buttonText.set('Approval details');
  }
}
