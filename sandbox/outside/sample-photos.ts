/**
 * Draws the sample photos as SVG, so that no image files are needed. Each entry holds only the
 * shapes of its subject, in the coordinates of a canvas 800 wide and 600 high, and samplePhoto
 * adds the frame and a backdrop.
 */
const drawings: Readonly<Record<string, string>> = {
  brake: `<circle cx="400" cy="300" r="210" fill="#b9bcc0"/><circle cx="400" cy="300" r="95" fill="#5d636b"/>
    <path d="M215 160a235 235 0 0 1 370 0l-75 55a140 140 0 0 0-220 0z" fill="#a33b2e"/>`,
  tire: `<circle cx="400" cy="300" r="230" fill="#26282b"/><circle cx="400" cy="300" r="140" fill="#c9ccd0"/>
    <path d="M400 180v240M296 240l208 120M296 360l208-120" stroke="#5d636b" stroke-width="26"/>`,
  windshield: `<path d="M190 160h420l90 270H100z" fill="#a9c7d8"/>
    <path d="M470 290l-26-30M470 290l34-22M470 290l8 40M470 290l-40 14" stroke="#fff" stroke-width="6"/>`,
  engine: `<rect x="170" y="170" width="460" height="270" rx="24" fill="#4a4f57"/>
    <path d="M220 230h360M220 290h360M220 350h360" stroke="#8d939c" stroke-width="22"/>`,
  car: `<path d="M150 350l45-25 75-95q15-20 40-20h190q25 0 42 18l78 92 60 18q20 8 20 30v52H130v-45q0-17 20-25z" fill="#3f6f9f"/>
    <path d="M290 248h95v70H235zM408 248h85l62 70H408z" fill="#c5dae6"/>
    <circle cx="245" cy="420" r="52" fill="#26282b"/><circle cx="585" cy="420" r="52" fill="#26282b"/>
    <circle cx="245" cy="420" r="24" fill="#c9ccd0"/><circle cx="585" cy="420" r="24" fill="#c9ccd0"/>`,
};

/** Returns the picture of a photo that was there from the start, by its identifier: "sample-tire". */
export function samplePhoto(identifier: string): string | undefined {
  // "sample-tire" finds the entry "tire". For an unknown name the result is undefined, and the
  // caller then looks among the uploads. The backdrop comes before the drawing, because SVG paints
  // later shapes over earlier ones.
  const drawing = drawings[identifier.replace('sample-', '')];
  return (
    drawing &&
    `<svg xmlns="http://www.w3.org/2000/svg" width="800" height="600" fill="none">
      <rect width="800" height="600" fill="#7f8790"/><rect y="430" width="800" height="170" fill="#666d75"/>
      ${drawing}
    </svg>`
  );
}
