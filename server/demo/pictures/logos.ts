import { memoize } from 'es-toolkit';
import { all, both, type Drawing, line, mirrored, oval, paint, polygon, type Shape, without } from './shapes';

const WHITE = '#ffffff';
const GOLD = '#ffc53d';

const ring = (x: number, y: number, radius: number, width: number) =>
  without(oval(x, y, radius), oval(x, y, radius - width));
const above = (level: number) => (_x: number, y: number) => y < level;
const wave =
  (level: number): Shape =>
  (x, y) =>
    y > level + 3 * Math.sin(x / 4);

const anchor = (ground: string): Drawing => [
  [ground, all],
  [
    WHITE,
    ring(50, 26, 8, 4.5),
    line('50,34 50,76', 6),
    line('38,43 62,43', 5),
    without(ring(50, 54, 26, 6), above(59)),
    mirrored(polygon('20,64 26,51 36,61')),
  ],
];

/** The drawings stay clear of the corners, because the app shows them in a circle. */
const LOGOS: { [organisationId: number]: Drawing } = {
  12: anchor('#0d3b7a'),
  13: [
    ['#00695c', all],
    [GOLD, oval(68, 32, 8)],
    ['#80cbc4', polygon('44,70 65,45 85,70')],
    [WHITE, polygon('15,70 41,29 67,70')],
  ],
  14: [
    ['#c62828', all],
    [WHITE, ring(50, 50, 31, 15)],
    ['#263859', both(ring(50, 50, 31, 15), mirrored(line('20,20 80,80', 12)))],
  ],
  15: [
    ['#33456b', all],
    [GOLD, without(oval(52, 34, 13), oval(59, 30, 12))],
    ['#7cb083', oval(42, 100, 66, 44)],
  ],
  16: [
    ['#e8642c', all],
    [GOLD, oval(50, 58, 24)],
    [WHITE, wave(62)],
    ['#1f4e8c', wave(68)],
  ],
  17: [
    ['#5e35b1', all],
    [WHITE, oval(50, 42, 20), polygon('33.5,53 66.5,53 50,79')],
    ['#5e35b1', oval(50, 42, 8)],
  ],
  19: [
    ['#263238', all],
    [GOLD, mirrored(ring(33, 33, 13, 3.5)), mirrored(ring(33, 67, 13, 3.5))],
    [WHITE, mirrored(line('33,33 67,67', 5.5)), line('50,46 50,54', 15)],
  ],
};
const GROUNDS = ['#00695c', '#6a1b9a', '#ad4e00', '#880e4f', '#37474f'];

export const logo = memoize((organisationId: number) =>
  paint(256, LOGOS[organisationId] ?? anchor(GROUNDS[organisationId % GROUNDS.length] as string)),
);
