import { DatePipe } from '@angular/common';
import { Component, computed, input } from '@angular/core';
import { startOf, Visit } from '../../core/records/job';
import { SchedulingWindowPipe } from '../../shared/pipes/scheduling-window.pipe';
import { VehicleDisplayPipe } from '../../shared/pipes/vehicle-display.pipe';

/** Shows when a technician comes or came, and for which vehicle. This is the title of a closed panel. */
@Component({
  selector: 'app-visit-title',
  imports: [DatePipe, SchedulingWindowPipe, VehicleDisplayPipe],
  template: `
    @if (start(); as start) {
      <div class="time">
        <strong>{{ start | date: 'fullDate' }}</strong>
        @switch (time()) {
          @case ('arrival') {
            <span>
              Arrival time:
              {{ start | schedulingWindow: visit().market : visit().fleet : visit().flexTime }}
            </span>
          }
          @case ('start') {
            <span>{{ start | date: 'shortTime' }}</span>
          }
        }
      </div>
    }
    <div class="vehicle">
      <span class="hide-extra-small hide-small">Vehicle:&nbsp;</span>
      <strong>{{ visit() | vehicleDisplay }}</strong>
    </div>
  `,
  styleUrl: './visit-title.component.scss',
})
export class VisitTitleComponent {
  readonly visit = input.required<Visit>();
  /** The window in which the technician arrives, the start alone, or only the day. */
  readonly time = input<'arrival' | 'start' | 'none'>('arrival');

  protected readonly start = computed(() => startOf(this.visit()));
}
