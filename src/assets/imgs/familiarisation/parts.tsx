import type { ReactNode } from 'react';
import { Circle, G, Path, Rect } from 'react-native-svg';
import { appColors } from '@/core/palette';

export const PHASES = {
  prepare: appColors.preDepartureGreen,
  ready: appColors.rtfColor,
  fly: appColors.flyingColor,
  land: appColors.onGroundColor,
  finish: appColors.completedColor,
};

export const Screen = ({ height, children }: { height: number; children: ReactNode }) => (
  <>
    <Rect x={2} y={2} width={296} height={height - 4} rx={14} fill="white" stroke={appColors.gray4} strokeWidth={2} />
    {children}
  </>
);

type TextLineProps = { x: number; y: number; width: number; color?: string; thickness?: number };
/** Stands for a text. */
export const TextLine = ({ x, y, width, color = appColors.gray4, thickness = 7 }: TextLineProps) => (
  <Path d={`M${x} ${y}h${width}`} stroke={color} strokeWidth={thickness} strokeLinecap="round" />
);

type StepProps = { x: number; y: number; color: string; done?: boolean };
export const Step = ({ x, y, color, done }: StepProps) => (
  <G transform={`translate(${x} ${y})`}>
    <Circle r={12} fill={done ? color : 'white'} stroke={color} strokeWidth={4} />
    {done && (
      <Path
        d="M-5 0l4 4 7-8"
        stroke="black"
        strokeWidth={3.5}
        strokeLinecap="round"
        strokeLinejoin="round"
        fill="none"
      />
    )}
  </G>
);
