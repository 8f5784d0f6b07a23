import { ReadableVersionWithPlatform } from '@/core/config';

/** In degrees. */
const STEP = 0.00001;

/** The corners of a square, as steps to the east and north of the device. The line's number modulo 4 selects one. */
const CORNERS = [
  [1, 0],
  [-1, 0],
  [-1, 1],
  [1, 1],
] as const;

type Rpa = {
  id: number | string;
  name?: string | null;
  airframeSerialNumber?: string | number | null;
  nickname?: string | null;
  manufacturerSerialNumber?: string | null;
};

type Flight = {
  position: { latitude: number | null; longitude: number | null };
  rpa?: Rpa;
  batterySerialNumber: string;
};

const quoted = (text?: string | number | null) => `"${String(text || 'Unknown').replaceAll('"', '""')}"`;

/**
 * A line of a test log. The positions go around a square that grows every four lines. Without a position of the
 * device, the coordinates stay empty.
 */
export const toDummyLine = (count: number, { position, rpa, batterySerialNumber }: Flight): string => {
  const [east, north] = CORNERS[count % 4] ?? [0, 0];
  const moved = (degrees: number | null, sign: number) =>
    degrees === null ? '' : degrees + sign * Math.floor(count / 4) * STEP;
  const isUnlisted = typeof rpa?.id === 'string';
  const columns = [
    moved(position.latitude, north),
    moved(position.longitude, east),
    30, // height
    quoted(new Date().toISOString()),
    quoted(isUnlisted ? rpa.name : rpa?.nickname),
    quoted(isUnlisted ? rpa.airframeSerialNumber : rpa?.manufacturerSerialNumber),
    quoted(batterySerialNumber),
    80, // battery level
    50, // battery temperature
    ...[10, 10, 10], // speeds
    quoted(ReadableVersionWithPlatform),
  ];
  return `${columns.join(',')}\r\n`;
};
