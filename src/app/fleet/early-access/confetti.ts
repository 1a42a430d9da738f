const PIECES = 100;
/** The angle over which the pieces spread, in degrees. Its middle points straight up. */
const SPREAD = 100;
/** Where the burst starts, as a fraction of the window's height from the top. */
const START = 0.6;
/** How long the confetti is shown, in milliseconds. */
const DURATION = 3_000;
const COLORS = ['#0e5a4a', '#f5a623', '#3f8f7b', '#ffd27f', '#d9534f'];

/** Bursts confetti over the window, unless the user prefers reduced motion. */
export function throwConfetti(host: HTMLElement): void {
  const canvas = host.ownerDocument.createElement('canvas');
  const paper = canvas.getContext('2d');
  if (!paper || matchMedia('(prefers-reduced-motion: reduce)').matches) return;
  canvas.style.cssText = 'position: fixed; inset: 0; width: 100%; height: 100%; pointer-events: none';
  host.append(canvas);
  setTimeout(() => canvas.remove(), DURATION);

  const pieces = Array.from({ length: PIECES }, (_, index) => {
    const angle = ((Math.random() - 0.5) * SPREAD * Math.PI) / 180;
    const speed = 0.25 + 0.6 * Math.random();
    return {
      across: Math.sin(angle) * speed,
      up: Math.cos(angle) * speed,
      spin: Math.random() * 10,
      color: COLORS[index % COLORS.length],
    };
  });
  const begin = performance.now();
  const draw = (now: number) => {
    if (!canvas.isConnected) return;
    const seconds = (now - begin) / 1000;
    // The window may have changed its size. This also wipes the canvas.
    const { width, height } = Object.assign(canvas, {
      width: canvas.clientWidth,
      height: canvas.clientHeight,
    });
    for (const { across, up, spin, color } of pieces) {
      const x = width / 2 + across * seconds * height;
      const y = (START - up * seconds + 0.35 * seconds ** 2) * height;
      paper.setTransform(1, 0, 0, 1, x, y);
      paper.rotate(spin * seconds);
      paper.fillStyle = color;
      paper.fillRect(-5, -3, 10, 6 * Math.cos(spin * seconds * 2));
    }
    requestAnimationFrame(draw);
  };
  requestAnimationFrame(draw);
}
