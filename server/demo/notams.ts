import type { Notam } from '../types';

const position = (longitude: number, latitude: number): Notam['position'] => ({
  type: 'Point',
  coordinates: [longitude, latitude],
});

export const notams: Notam[] = [
  {
    id: 'A0101/26',
    location: 'YBBB',
    fir: 'YBBB',
    entity: 'FA',
    completeMessage:
      'A0101/26 NOTAMN\nQ) YBBB/QFALC/IV/NBO/A/000/999/3518S14908E005\nA) YBBB\nE) AERODROME CLOSED TO ALL TRAFFIC DUE RUNWAY REPAIR.',
    position: position(149.14, -35.3),
  },
  {
    id: 'A0102/26',
    location: 'YBBB',
    fir: 'YBBB',
    entity: 'MX',
    completeMessage:
      'A0102/26 NOTAMN\nQ) YBBB/QMXLC/IV/M/A/000/999/3518S14908E005\nA) YBBB\nE) TAXIWAY B CLOSED BETWEEN A3 AND A4 DUE WORKS.',
    position: position(149.142, -35.302),
  },
  {
    id: 'C0007/26',
    location: 'YBBB',
    fir: 'YBBB',
    entity: 'OB',
    completeMessage:
      'C0007/26 NOTAMN\nQ) YBBB/QOBCE/IV/M/AE/000/003/3518S14907E001\nA) YBBB\nE) CRANE ERECTED 1 NM WEST OF AERODROME, 260 FT AGL, LIT AT NIGHT.',
    position: position(149.12, -35.3),
  },
  {
    id: 'B0033/26',
    location: 'YSSY',
    fir: 'YMMM',
    completeMessage: 'B0033/26 NOTAMN\nA) YSSY\nE) BIRD HAZARD REPORTED AROUND AERODROME. PILOTS TO EXERCISE CAUTION.',
    position: position(149.4, -35.1),
  },
];
