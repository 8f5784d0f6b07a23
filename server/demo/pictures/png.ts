import { crc32, deflateSync } from 'node:zlib';

export type Colour = [red: number, green: number, blue: number, opacity?: number];
/** Returns the colour at a point. Both coordinates run from 0 to 1, from the top left. */
type ColourAt = (x: number, y: number) => Colour;

/** The points in a pixel whose colours are mixed when an edge runs through it. */
const SAMPLES = [1, 3, 5, 7].flatMap((x) => [1, 3, 5, 7].map((y) => [x / 8, y / 8] as const));

const chunk = (type: string, data: Buffer): Buffer => {
  const body = Buffer.concat([Buffer.from(type, 'latin1'), data]);
  const frame = Buffer.alloc(body.length + 8);
  frame.writeUInt32BE(data.length, 0);
  body.copy(frame, 4);
  frame.writeUInt32BE(crc32(body), body.length + 4);
  return frame;
};

/** The mean of several colours. Transparent ones add no colour, or edges would get a dark fringe. */
const mix = (colours: Colour[]): Colour => {
  const weighed = (of: (colour: Colour) => number) =>
    colours.reduce((sum, colour) => sum + of(colour) * (colour[3] ?? 255), 0);
  const opacity = weighed(() => 1);
  const channel = (i: 0 | 1 | 2) => (opacity ? Math.round(weighed((colour) => colour[i]) / opacity) : 0);
  return [channel(0), channel(1), channel(2), Math.round(opacity / colours.length)];
};

/** A square picture with smooth edges. */
export const png = (side: number, colourAt: ColourAt): Buffer => {
  const header = Buffer.alloc(13);
  header.writeUInt32BE(side, 0);
  header.writeUInt32BE(side, 4);
  header.set([8, 6], 8); // 8 bits for each of red, green, blue and opacity
  const at = (x: number, y: number) => colourAt(x / side, y / side);
  const cornersOf = (y: number) => Array.from({ length: side + 1 }, (_, x) => at(x, y));
  const rows = Buffer.alloc(side * (1 + 4 * side)); // each row begins with its filter: none
  let above = cornersOf(0);
  for (let y = 0; y < side; y += 1) {
    const below = cornersOf(y + 1);
    for (let x = 0; x < side; x += 1) {
      const first = above[x] as Colour;
      const isEven = [above[x + 1], below[x], below[x + 1]].every((other) => first.every((n, i) => n === other?.[i]));
      const [red, green, blue, opacity = 255] = isEven ? first : mix(SAMPLES.map(([dx, dy]) => at(x + dx, y + dy)));
      rows.set([red, green, blue, opacity], y * (1 + 4 * side) + 1 + 4 * x);
    }
    above = below;
  }
  return Buffer.concat([
    Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]),
    chunk('IHDR', header),
    chunk('IDAT', deflateSync(rows)),
    chunk('IEND', Buffer.alloc(0)),
  ]);
};
