import { Defs, Ellipse, LinearGradient, Rect, Stop } from 'react-native-svg';
import { appColors } from '@/core/palette';
import { Drawing, type PictureProps } from '../picture';

/** Centre, size and turn of hills as a map draws them. */
const HILLS = [
  { cx: 130, cy: 180, rx: 60, ry: 34, turn: -24 },
  { cx: 860, cy: 420, rx: 74, ry: 40, turn: 32 },
  { cx: 300, cy: 880, rx: 90, ry: 46, turn: 12 },
];
const RINGS = [1, 2.1, 3.3, 4.6, 6];

/** Behind whole screens; texts on it are white. */
export const Background = (props: PictureProps) => (
  <Drawing size={[1000, 1000]} covers {...props}>
    <Defs>
      <LinearGradient id="orvane-sky" x1="0" y1="0" x2="0.3" y2="1">
        <Stop offset="0" stopColor={appColors.darkNavyBackground} />
        <Stop offset="1" stopColor="#004C9E" />
      </LinearGradient>
    </Defs>
    <Rect width={1000} height={1000} fill="url(#orvane-sky)" />
    {HILLS.map(({ cx, cy, rx, ry, turn }) =>
      RINGS.map((ring) => (
        <Ellipse
          key={`${cx}-${ring}`}
          cx={cx}
          cy={cy}
          rx={rx * ring}
          ry={ry * ring}
          transform={`rotate(${turn + ring * 6} ${cx} ${cy})`}
          stroke="white"
          strokeOpacity={0.1}
          strokeWidth={2}
          fill="none"
        />
      )),
    )}
  </Drawing>
);
