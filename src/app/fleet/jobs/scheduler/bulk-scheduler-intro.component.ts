import { Component } from '@angular/core';

/** Explains what the bulk scheduler is for. */
@Component({
  selector: 'app-bulk-scheduler-intro',
  template: `
    <h2>What is Bulk Scheduler?</h2>
    <p>
      The Vidadi Bulk Scheduling Tool allows you to schedule multiple quotes across your fleet of vehicles!
      After you choose the location and the quotes, the tool will automatically optimize your appointment
      groups and suggest the earliest availability and the option to customize to your needs at every step.
    </p>
    <h3>Three Easy Steps</h3>
    <ol>
      <li>Choose a location</li>
      <li>Select quotes for scheduling</li>
      <li>Confirm dates and times for appointments</li>
    </ol>
  `,
})
export class BulkSchedulerIntroComponent {}
