// Of public/frame-scroll.js, which the host page loads.
interface Window {
  scrollIFrameParent?: boolean;
  readonly initIFrame?: (frameId: string) => string;
}
