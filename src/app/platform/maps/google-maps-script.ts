import { settings } from '../../../settings/settings';

let loading: Promise<void> | undefined;

/** Loads the map service's script, once for the page. After a failure the next call tries again. */
export function loadGoogleMaps(): Promise<void> {
  return (loading ??= addScript().catch((failure: unknown) => {
    loading = undefined;
    throw failure;
  }));
}

function addScript(): Promise<void> {
  const callback = 'googleMapsLoaded';
  const key = settings.googleMapsKey;
  const script = document.createElement('script');
  script.src = `https://maps.googleapis.com/maps/api/js?${new URLSearchParams({ key, callback, loading: 'async' })}`;
  return new Promise((resolve, reject) => {
    Object.assign(window, { [callback]: resolve });
    script.onerror = () => reject(new Error('The map service cannot be reached.'));
    document.head.append(script);
  });
}
