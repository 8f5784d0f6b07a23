import { type Drawing, line, mirrored, oval, paint, polygon, type Shape } from './shapes';

const sign = (ground: string, ...symbol: Shape[]): Drawing => [
  ['#ffffff', oval(50, 50, 49)],
  [ground, oval(50, 50, 43)],
  ['#ffffff', ...symbol],
];

const SPRITES = new Map([
  [
    'aerodrome',
    sign(
      '#6a1b9a',
      line('50,23 50,70', 10),
      mirrored(polygon('50,36 21,54 21,61 50,52')),
      mirrored(polygon('50,64 38,74 38,79 50,75')),
    ),
  ],
  ['notice', sign('#ef6c00', line('50,28 50,54', 12), oval(50, 72, 7))],
]);

/** The round map sign with this name. */
export const sprite = (name: string): Buffer | undefined => {
  const drawing = SPRITES.get(name);
  return drawing && paint(48, drawing);
};
