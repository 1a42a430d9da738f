// Builds replace this file by the record of their edition and stage.
export { settings } from './web_sandbox';
