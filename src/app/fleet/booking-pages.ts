// The fleet portal's pages that the booking's routes open.
export { FleetFlowComponent } from './booking/fleet-flow.component';
export { BulkJobRequestComponent } from './booking/bulk-job-request.component';
