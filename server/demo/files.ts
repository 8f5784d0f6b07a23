import { type Colour, png } from './pictures/png';

const GRASS: Colour = [190, 208, 160];
const WATER: Colour = [120, 170, 205];
const CONCRETE: Colour = [150, 150, 155];
const PAPER: Colour = [246, 244, 236];
const INK: Colour = [60, 70, 85];
const RED: Colour = [190, 50, 40];

const near = (value: number, target: number, width: number) => Math.abs(value - target) < width;

/** A plan of the river, the pylons' track and the flight area, seen from above. */
const sitePlan = () =>
  png(320, (x, y) => {
    if (x < 0.01 || y < 0.01 || x > 0.99 || y > 0.99) return INK;
    const radius = Math.hypot(x - 0.55, y - 0.5);
    if (near(radius, 0.32, 0.006)) return RED;
    if (near(y, 0.5, 0.006) || (near(y, 0.5, 0.03) && near(x % 0.2, 0.1, 0.01))) return INK;
    return near(x, 0.25 + 0.06 * Math.sin(y * 7), 0.07) ? WATER : PAPER;
  });

/** A photo of the landed aircraft on its pad. */
const landingPhoto = () =>
  png(320, (x, y) => {
    const across = Math.abs(x - 0.5);
    const down = Math.abs(y - 0.5);
    const rotor = Math.hypot(across - 0.18, down - 0.18);
    if (Math.max(across, down) < 0.07 || (near(across, down, 0.015) && across < 0.2)) return INK;
    if (near(rotor, 0.09, 0.008)) return INK;
    return Math.hypot(x - 0.5, y - 0.5) < 0.42 ? CONCRETE : GRASS;
  });

const notes = () =>
  Buffer.from(
    `Pylon run, notes from the site

- Gate at the east track: ask the farmer for the key.
- Pylon 7: insulator on the river side is cracked, see photo.
- Wind picks up after ten. Fly the ridge first.
`,
  );

/** A PDF of one page, with a line of large text and smaller ones below it. */
const pdf = (title: string, ...lines: string[]): Buffer => {
  const text = [title, ...lines].map((line, index) => `/F ${index ? 12 : 22} Tf (${line}) Tj 0 -30 Td`).join('\n');
  const page = `BT 60 760 Td\n${text}\nET`;
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    '<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Contents 4 0 R /Resources << /Font << /F 5 0 R >> >> >>',
    `<< /Length ${page.length} >>\nstream\n${page}\nendstream`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica >>',
  ];
  let file = '%PDF-1.4\n';
  const offsets = objects.map((object, index) => {
    const offset = file.length;
    file += `${index + 1} 0 obj\n${object}\nendobj\n`;
    return `${String(offset).padStart(10, '0')} 00000 n \n`;
  });
  const table = `xref\n0 ${objects.length + 1}\n0000000000 65535 f \n${offsets.join('')}`;
  const end = `trailer\n<< /Size ${objects.length + 1} /Root 1 0 R >>\nstartxref\n${file.length}\n%%EOF\n`;
  return Buffer.from(file + table + end, 'latin1');
};

export const demoFiles: { [attachmentId: number]: { contentType: string; bytes: () => Buffer } } = {
  4001: { contentType: 'image/png', bytes: sitePlan },
  4002: { contentType: 'text/plain', bytes: notes },
  4003: { contentType: 'image/png', bytes: landingPhoto },
  4101: {
    contentType: 'application/pdf',
    bytes: () => pdf('Remote operator certificate', 'REOC.0081', 'Valid for all aircraft of the operator.'),
  },
  4102: { contentType: 'application/pdf', bytes: () => pdf('Site permit', 'SITE-82', 'Covers the dam and its roads.') },
  4201: { contentType: 'application/pdf', bytes: () => pdf('Remote pilot licence', 'RPL-311', 'Ann Lee') },
  4301: {
    contentType: 'application/pdf',
    bytes: () => pdf('Operations manual', 'Chapter 7: Flights near power lines'),
  },
};
