import { range } from 'es-toolkit';
import { type Bounds, touch } from '../../geometry';

/** The side of a tile in its own units. */
const EXTENT = 4096;
const CELL_DEGREES = 0.01;

const cells = range(16).flatMap((column) =>
  range(10).map((row) => {
    const [west, north] = [149.045 + column * CELL_DEGREES, -35.255 - row * CELL_DEGREES];
    const bounds: Bounds = [west, north - CELL_DEGREES, west + CELL_DEGREES, north];
    return { name: `${String.fromCharCode(65 + column)}${row + 1}`, bounds };
  }),
);

// A vector tile is a protocol buffer: numbered fields, each a whole number or bytes with their length.
const varint = (value: number): number[] => (value < 128 ? [value] : [(value & 127) | 128, ...varint(value >>> 7)]);
const numberField = (field: number, value: number) => [field << 3, ...varint(value)];
const bytesField = (field: number, bytes: number[]) => [(field << 3) | 2, ...varint(bytes.length), ...bytes];
const textField = (field: number, text: string) => bytesField(field, [...Buffer.from(text)]);
const signed = (value: number) => (value << 1) ^ (value >> 31);

const POLYGON = 3;
/** Drawing commands, each with the number of points that follow it. */
const [MOVE_TO_ONE, LINE_TO_THREE, CLOSE] = [9, 26, 15];

/** The commands that draw a rectangle clockwise. Each point is measured from the one before. */
const rectangle = ([left, top, right, bottom]: Bounds) => [
  MOVE_TO_ONE,
  ...[left, top].map(signed),
  LINE_TO_THREE,
  ...[right - left, 0, 0, bottom - top, left - right, 0].map(signed),
  CLOSE,
];

/** The cells over the town that touch a tile, as its layer "cells". Empty if there are none. */
export const gridTile = (zoom: number, column: number, row: number): Buffer => {
  const inTile = (shareOfWorld: number, tile: number) => Math.round((shareOfWorld * 2 ** zoom - tile) * EXTENT);
  const x = (longitude: number) => inTile(longitude / 360 + 0.5, column);
  const y = (latitude: number) => inTile(0.5 - Math.asinh(Math.tan((latitude * Math.PI) / 180)) / (2 * Math.PI), row);
  const shown = cells
    .map(({ name, bounds: [west, south, east, north] }) => ({
      name,
      box: [x(west), y(north), x(east), y(south)] as Bounds,
    }))
    .filter(({ box }) => touch(box, [0, 0, EXTENT, EXTENT]));
  if (!shown.length) return Buffer.alloc(0);

  // A feature's properties are pairs of positions in the layer's lists of keys and values.
  const keys = ['sourceId', 'layerId', 'NAME'];
  const values = ['grid', 'aus_grid_cells', ...shown.map(({ name }) => name)];
  const features = shown.map(({ box }, i) => [
    ...bytesField(2, [0, 0, 1, 1, 2, 2 + i].flatMap(varint)),
    ...numberField(3, POLYGON),
    ...bytesField(4, rectangle(box).flatMap(varint)),
  ]);
  const layer = [
    ...numberField(15, 2), // the format's version
    ...textField(1, 'cells'),
    ...features.flatMap((feature) => bytesField(2, feature)),
    ...keys.flatMap((key) => textField(3, key)),
    ...values.flatMap((value) => bytesField(4, textField(1, value))),
    ...numberField(5, EXTENT),
  ];
  return Buffer.from(bytesField(3, layer));
};
