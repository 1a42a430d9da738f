/*
 * Prepares the sections of one vehicle's report from two sources: the vehicle's own services and
 * checklist, and fields of the job that its vehicles share. Empty results let the template drop a
 * section. The filter state only passes through as a two-way model, and references to the top
 * element and the checklist serve scrolling.
 */
import { DatePipe } from '@angular/common';
import { Component, computed, ElementRef, inject, input, model, output, viewChild } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { RouterLink } from '@angular/router';
import { ConstantsService } from '../../core/constants.service';
import type { Job } from '../../core/records/job';
import type { Photo } from '../../core/records/photo';
import { DisplayNewLinesPipe } from '../../shared/pipes/display-new-lines.pipe';
import { VehicleDisplayPipe } from '../../shared/pipes/vehicle-display.pipe';
import { mileageText } from '../../shared/vehicle/vehicle-mileage';
import { InspectionChecklistComponent, ShownStatuses } from './inspection-checklist.component';
import { ServicePanelComponent } from './service-panel.component';
import { toTime, VehicleReport } from './vehicle-report';
import { FormattedTextDirective } from '../../shared/widgets/formatted-text.directive';

/** Shows what the service report says about one vehicle. Sections without content are left out. */
@Component({
  selector: 'app-vehicle-report',
  imports: [
    DatePipe,
    DisplayNewLinesPipe,
    FormattedTextDirective,
    InspectionChecklistComponent,
    MatButton,
    RouterLink,
    ServicePanelComponent,
    VehicleDisplayPipe,
  ],
  templateUrl: './vehicle-report.component.html',
  styleUrl: './vehicle-report.component.scss',
  host: { class: 'stack' },
})
export class VehicleReportComponent {
  private readonly constantsService = inject(ConstantsService);

  readonly job = input.required<Job>();
  readonly vehicle = input.required<VehicleReport>();
  readonly photos = input<readonly Photo[]>([]);
  readonly printPage = input(false);
  readonly shownStatuses = model.required<ShownStatuses>();
  readonly closeServiceReportEvent = output();

  /**
   * A template can reach only members of its class, so the imported function is exposed as one.
   */
  protected readonly mileageText = mileageText;
  protected readonly serviceDate = computed(() => toTime(this.job().startDate));
  protected readonly approvalDate = computed(() => toTime(this.job().approvalDate));
  /** A job contains the VIN of only one of its vehicles. */
  protected readonly vin = computed(() => {
    const { vehicleId, vehicleVin } = this.job();
    // If the job names vehicle 7, the report of 7 gets the VIN and that of 8 an empty text. A job
    // without a vehicleId gives its VIN to whichever vehicle is shown.
    return !vehicleId || vehicleId === this.vehicle().vehicleId ? vehicleVin : '';
  });
  /**
   * Looks at the services of the whole job, not just this vehicle's. A missing payerId counts as
   * 0, and a job without services gives undefined, which the template treats as false.
   */
  protected readonly isWarranty = computed(() => this.job().services?.some(({ payerId = 0 }) => payerId > 0));
  protected readonly isUsedCarInspection = computed(() => {
    const { RAVEVAV_USED_CAR_INSPECTION: inspection } = this.constantsService.getProductIdValue();
    // The check of the id comes first because an undefined id would otherwise match a service that
    // has no productId.
    return !!inspection && this.vehicle().services.some(({ productId }) => productId === inspection);
  });
  /**
   * The notes belong to the job, so each of its vehicles gets the same ones. Labels without text
   * are dropped.
   */
  protected readonly technicianNotes = computed(() => {
    const { concern, cause, correction } = this.job();
    const notes = [
      { label: 'Concern', text: concern },
      { label: 'Cause', text: cause },
      { label: 'Correction', text: correction },
    ];
    return notes.filter(({ text }) => text);
  });
  /**
   * Makes one entry per recommended service: a point with two names in its list gives two entries.
   * Each keeps the point itself, since scrollTo of the checklist finds points by identity. A
   * marked point without a list adds nothing.
   */
  protected readonly followUps = computed(() =>
    (this.vehicle().checklistItems ?? [])
      .filter(({ followUpServices }) => followUpServices)
      .flatMap((item) => (item.followUpServiceList ?? []).map(({ name }) => ({ item, name }))),
  );

  private readonly top = viewChild.required<ElementRef<HTMLElement>>('top');
  /**
   * Not required, unlike top: it is undefined while no checklist is rendered.
   */
  protected readonly checklist = viewChild(InspectionChecklistComponent);

  protected scrollToTop(): void {
    this.top().nativeElement.scrollIntoView({ behavior: 'smooth' });
  }
}
