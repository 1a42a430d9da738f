/*
 * Offers the sandbox's counterparts to the same four functions. Each imports its module when
 * called; later calls reuse the loaded module, but get a new gateway or places object.
 */
import type { OutsideServices } from './outside-services';

export const sandboxServices: OutsideServices = {
  async cardGateway() {
    const { SandboxCardGateway } = await import('./card-gateway/sandbox-card-gateway');
    return new SandboxCardGateway();
  },
  async places() {
    const { SandboxPlaces } = await import('./maps/sandbox-places');
    return new SandboxPlaces();
  },
  async mapWidget() {
    const { SandboxMapComponent } = await import('./maps/sandbox-map.component');
    return SandboxMapComponent;
  },
  async locate(address) {
    const { locateInSandbox } = await import('./maps/sandbox-geocoder');
    return locateInSandbox(address);
  },
};
