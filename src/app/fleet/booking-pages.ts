// What the booking's addresses show of the fleet portal.
export { FleetFlowComponent } from './booking/fleet-flow.component';
export { BulkJobRequestComponent } from './booking/bulk-job-request.component';
