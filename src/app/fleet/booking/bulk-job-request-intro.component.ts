import { Component } from '@angular/core';

/** Says what a bulk quote request is for. */
@Component({
  selector: 'app-bulk-job-request-intro',
  template: `
    <h2>What is Bulk Quote Request?</h2>
    <p>
      The Vidadi Bulk Quote Request Tool allows you to select services for multiple vehicles in one flow! Now
      that you've chosen multiple vehicles you'd like to receive quotes for, you will be able to customize
      services per vehicle on one screen. Pricing will vary by service and vehicle, so final prices of the
      quotes will show after submission of the Bulk Quote Request.
    </p>
  `,
})
export class BulkJobRequestIntroComponent {}
