import { memoize } from 'es-toolkit';
import { all, both, type Drawing, line, mirrored, oval, paint, polygon, type Shape, without } from './shapes';

type Looks = { ground: string; skin: string; hair: string; shirt: string; behind: Shape; fringe: Shape };

const crown = oval(50, 39, 20, 22);
const long = line('50,40 50,52', 45);
const parted = without(crown, both(oval(44, 52, 24, 23), oval(58, 50, 26, 24)));
const short = without(crown, oval(50, 54, 25, 25));

const LOOKS: { [personId: number]: Looks } = {
  7: { ground: '#cfe8f5', skin: '#f0c8a0', hair: '#2b2326', shirt: '#e8642c', behind: long, fringe: parted },
  8: { ground: '#d9ecd0', skin: '#a9704a', hair: '#241c19', shirt: '#1f4e8c', behind: short, fringe: short },
  9: { ground: '#fbe3c4', skin: '#d9a273', hair: '#5a3220', shirt: '#00796b', behind: long, fringe: short },
  21: {
    ground: '#e4dcf2',
    skin: '#f5d3b8',
    hair: '#8d9299',
    shirt: '#7b2d5e',
    behind: oval(50, 16, 9),
    fringe: parted,
  },
};
const ANYONE: Looks = {
  ground: '#f6ecc0',
  skin: '#e8bd92',
  hair: '#1f2229',
  shirt: '#455a64',
  behind: short,
  fringe: parted,
};

const portrait = ({ ground, skin, hair, shirt, behind, fringe }: Looks): Drawing => [
  [ground, all],
  [hair, behind],
  [shirt, oval(50, 104, 38, 32)],
  [skin, line('50,60 50,73', 15), oval(50, 45, 17.5, 21), mirrored(oval(32.5, 47, 3, 4.5))],
  [hair, fringe],
  ['#2b2326', mirrored(oval(43, 45, 1.8, 2.1))],
  ['#7a3b30', both(without(oval(50, 53, 7, 6), oval(50, 50.5, 9, 6.2)), polygon('40,54 60,54 60,62 40,62'))],
];

export const profilePhoto = memoize((personId: number) => paint(256, portrait(LOOKS[personId] ?? ANYONE)));
