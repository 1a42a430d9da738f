// What public/frame-scroll.js defines. The client's start page loads that script.
interface Window {
  scrollIFrameParent?: boolean;
  readonly initIFrame?: (frameId: string) => string;
}
