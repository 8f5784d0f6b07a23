import { crc32, deflateSync } from 'node:zlib';

export type Colour = [red: number, green: number, blue: number, opacity?: number];

const chunk = (type: string, data: Buffer): Buffer => {
  const body = Buffer.concat([Buffer.from(type, 'latin1'), data]);
  const frame = Buffer.alloc(body.length + 8);
  frame.writeUInt32BE(data.length, 0);
  body.copy(frame, 4);
  frame.writeUInt32BE(crc32(body), body.length + 4);
  return frame;
};

/** A square picture; `colourAt` gets both coordinates from 0 to 1, from the top left. */
export const png = (side: number, colourAt: (x: number, y: number) => Colour): Buffer => {
  const header = Buffer.alloc(13);
  header.writeUInt32BE(side, 0);
  header.writeUInt32BE(side, 4);
  header.set([8, 6], 8); // 8 bits for each of red, green, blue and opacity
  const rows = Buffer.alloc(side * (1 + 4 * side)); // each row begins with its filter: none
  for (let y = 0; y < side; y += 1) {
    for (let x = 0; x < side; x += 1) {
      const [red, green, blue, opacity = 255] = colourAt((x + 0.5) / side, (y + 0.5) / side);
      rows.set([red, green, blue, opacity], y * (1 + 4 * side) + 1 + 4 * x);
    }
  }
  return Buffer.concat([
    Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]),
    chunk('IHDR', header),
    chunk('IDAT', deflateSync(rows)),
    chunk('IEND', Buffer.alloc(0)),
  ]);
};

/** Five columns of seven dots for each letter, a row in each pair of hexadecimal digits. */
const LETTERS: { [letter: string]: string } = {
  A: '0e11111f111111',
  B: '1e11111e11111e',
  C: '0e11101010110e',
  D: '1e11111111111e',
  E: '1f10101e10101f',
  F: '1f10101e101010',
  G: '0e11101713110f',
  H: '1111111f111111',
  I: '0e04040404040e',
  J: '0702020202120c',
  K: '11121418141211',
  L: '1010101010101f',
  M: '111b1515111111',
  N: '11191513111111',
  O: '0e11111111110e',
  P: '1e11111e101010',
  Q: '0e11111115120d',
  R: '1e11111e141211',
  S: '0f10100e01011e',
  T: '1f040404040404',
  U: '1111111111110e',
  V: '111111110a0a04',
  W: '11111115151b11',
  X: '110a0a040a0a11',
  Y: '110a0a04040404',
  Z: '1f01020408101f',
};

const isDot = (letter: string, column: number, row: number): boolean => {
  if (column < 0 || column > 4 || row < 0 || row > 6) return false;
  const bits = Number.parseInt((LETTERS[letter] ?? '').slice(row * 2, row * 2 + 2) || '0', 16);
  return Boolean(bits & (16 >> column));
};

const COLOURS: Colour[] = [
  [13, 71, 161],
  [0, 105, 92],
  [106, 27, 154],
  [173, 78, 0],
  [136, 14, 79],
  [55, 71, 79],
];

/** White initials on a colour that the id decides. */
export const initialsPicture = (name: string, id: number): Buffer => {
  const initials = name
    .split(/[^A-Za-z]+/)
    .filter(Boolean)
    .slice(0, 2)
    .map((word) => word.charAt(0).toUpperCase());
  const columns = initials.length * 6 - 1;
  const ground = COLOURS[id % COLOURS.length] ?? [0, 0, 0];
  return png(128, (x, y) => {
    const column = Math.floor((x - 0.5) * 16 + columns / 2);
    const row = Math.floor((y - 0.5) * 16 + 3.5);
    const letter = initials[Math.floor(column / 6)] ?? '';
    return column >= 0 && isDot(letter, column % 6, row) ? [255, 255, 255] : ground;
  });
};

/** A round sign for the map with the first letter of its name. */
export const signPicture = (name: string): Buffer => {
  const letter = name.charAt(0).toUpperCase();
  const ground = COLOURS[name.length % COLOURS.length] ?? [0, 0, 0];
  return png(48, (x, y) => {
    const distance = Math.hypot(x - 0.5, y - 0.5);
    if (distance > 0.49) return [0, 0, 0, 0];
    const isLetter = isDot(letter, Math.floor((x - 0.5) * 12 + 2.5), Math.floor((y - 0.5) * 12 + 3.5));
    return distance > 0.42 || isLetter ? [255, 255, 255] : ground;
  });
};
