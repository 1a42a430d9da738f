import { Component, computed, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { faCircleExclamation } from '@fortawesome/free-solid-svg-icons/faCircleExclamation';
import { IconComponent } from '../widgets/icon.component';

const approval = {
  icon: faCircleExclamation,
  header: 'Quote Approval Required!',
  message: "There's been a pricing change to your quote. Please approve.",
  buttonText: 'Approval details',
};

/** Shows a message among the cards of a page. It has a button if the user can do something about it. */
@Component({
  selector: 'app-vidadi-message-mat-card',
  imports: [IconComponent, MatButton],
  templateUrl: './vidadi-message-mat-card.component.html',
  styleUrl: './vidadi-message-mat-card.component.scss',
  host: { class: 'card' },
})
export class VidadiMessageMatCardComponent {
  readonly header = input<string | null>();
  readonly message = input<string | null>();
  readonly buttonText = input<string | null>();
  /** With "approval", the message is about a price that the customer has to approve. */
  readonly messageType = input<string | null>();
  readonly sendButtonClick = output();

  protected readonly content = computed(() =>
    this.messageType() === 'approval'
      ? approval
      : { icon: null, header: this.header(), message: this.message(), buttonText: this.buttonText() },
  );
}
