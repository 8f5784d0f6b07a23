import { type Colour, png } from './png';

/** Whether the shape covers a point of the picture, which runs from 0 to 100 in both directions, from the top left. */
export type Shape = (x: number, y: number) => boolean;
/** Shapes by colour, the lowest first. */
export type Drawing = [colour: string, ...shapes: Shape[]][];

type Spot = [x: number, y: number];

/** Reads a list of points such as "0,0 10,20". */
const spots = (text: string) => text.split(' ').map((pair) => pair.split(',').map(Number) as Spot);
const edges = (path: Spot[]) => path.slice(1).map((to, i) => [path[i] as Spot, to] as const);

export const all: Shape = () => true;

export const oval =
  (centreX: number, centreY: number, across: number, up = across): Shape =>
  (x, y) =>
    ((x - centreX) / across) ** 2 + ((y - centreY) / up) ** 2 < 1;

export const both =
  (one: Shape, other: Shape): Shape =>
  (x, y) =>
    one(x, y) && other(x, y);

export const without =
  (shape: Shape, hole: Shape): Shape =>
  (x, y) =>
    shape(x, y) && !hole(x, y);

/** The shape and its mirror image in the other half of the picture. */
export const mirrored =
  (shape: Shape): Shape =>
  (x, y) =>
    shape(x, y) || shape(100 - x, y);

export const polygon = (corners: string): Shape => {
  const path = spots(corners);
  const sides = edges([...path, ...path.slice(0, 1)]);
  return (x, y) =>
    sides.filter(([[ax, ay], [bx, by]]) => ay > y !== by > y && x < ax + ((y - ay) / (by - ay)) * (bx - ax)).length %
      2 ===
    1;
};

/** A line with round ends and corners. */
export const line = (corners: string, width: number): Shape => {
  const parts = edges(spots(corners));
  return (x, y) =>
    parts.some(([[ax, ay], [bx, by]]) => {
      const along = ((x - ax) * (bx - ax) + (y - ay) * (by - ay)) / ((bx - ax) ** 2 + (by - ay) ** 2);
      const share = Math.min(1, Math.max(0, along));
      return (x - ax - share * (bx - ax)) ** 2 + (y - ay - share * (by - ay)) ** 2 < (width / 2) ** 2;
    });
};

const CLEAR: Colour = [0, 0, 0, 0];

const colourOf = (hex: string) => [...Buffer.from(hex.slice(1), 'hex')] as Colour;

export const paint = (side: number, drawing: Drawing): Buffer => {
  const layers = drawing.map(([colour, ...shapes]) => ({ colour: colourOf(colour), shapes }));
  return png(
    side,
    (x, y) => layers.findLast(({ shapes }) => shapes.some((covers) => covers(x * 100, y * 100)))?.colour ?? CLEAR,
  );
};
