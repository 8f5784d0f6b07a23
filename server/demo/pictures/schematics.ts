import { type Colour, png } from './png';

/** The Kestrel K4 from above: four propellers, the front with the camera at the top. */
const arms = [
  [0.22, 0.22],
  [0.78, 0.22],
  [0.22, 0.78],
  [0.78, 0.78],
] as const;

const drawing = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100" width="100" height="100">
<rect width="100" height="100" fill="#ffffff"/>
<g stroke="#37474f" stroke-width="4" stroke-linecap="round">
${arms.map(([x, y]) => `<line x1="50" y1="50" x2="${x * 100}" y2="${y * 100}"/>`).join('\n')}
</g>
${arms.map(([x, y]) => `<circle cx="${x * 100}" cy="${y * 100}" r="17" fill="${y < 0.5 ? '#bbdefb' : '#eceff1'}" stroke="#1565c0" stroke-width="1.5"/>`).join('\n')}
<rect x="38" y="34" width="24" height="32" rx="7" fill="#37474f"/>
<circle cx="50" cy="36" r="4" fill="#f9a825"/>
</svg>
`;

const motors = (x: number, y: number): Colour => {
  const nearest = Math.min(...arms.map(([armX, armY]) => Math.hypot(x - armX, y - armY)));
  if (nearest < 0.08) return y > 0.5 ? [239, 108, 0] : [55, 71, 79];
  const isBody = Math.abs(x - 0.5) < 0.12 && Math.abs(y - 0.5) < 0.16;
  const isArm = Math.abs(Math.abs(x - 0.5) - Math.abs(y - 0.5)) < 0.025 && Math.abs(x - 0.5) < 0.28;
  return isBody || isArm ? [55, 71, 79] : [255, 255, 255];
};

/** The pictures by the ids of schematic and attachment. */
export const schematicPictures: { [path: string]: { contentType: string; content: () => string | Buffer } } = {
  '5/51': { contentType: 'image/svg+xml', content: () => drawing },
  '5/52': { contentType: 'image/png', content: () => png(256, motors) },
};
