import { Circle, G, Path, Rect } from 'react-native-svg';
import { appColors } from '@/core/palette';
import { Drawing, type PictureProps } from '../../picture';
import { CraftShape } from '../Craft';
import { PHASES, Screen, Step, TextLine } from './parts';

const { brandPrimary, darkNavyBackground, gray6 } = appColors;

/** `steps` are the widths of their texts. */
type Phase = { color: string; steps: number[] };

const phaseHeight = ({ steps }: Phase) => 14 + steps.length * 32;

const Workflow = ({ phases, ...props }: PictureProps & { phases: Phase[] }) => {
  const end = (count: number) => phases.slice(0, count).reduce((y, phase) => y + phaseHeight(phase) + 10, 18);
  const height = end(phases.length) + 8;
  return (
    <Drawing size={[300, height]} {...props}>
      <Screen height={height}>
        {phases.map((phase, i) => (
          <G key={phase.color} transform={`translate(20 ${end(i)})`}>
            <Rect width={260} height={phaseHeight(phase)} rx={8} fill={gray6} />
            <Rect width={12} height={phaseHeight(phase)} rx={5} fill={phase.color} />
            {phase.steps.map((width, step) => (
              <G key={width} transform={`translate(36 ${23 + step * 32})`}>
                <Circle r={9} fill={phase.color} />
                <TextLine x={24} y={0} width={width} />
              </G>
            ))}
          </G>
        ))}
      </Screen>
    </Drawing>
  );
};

const { prepare, ready, fly, land, finish } = PHASES;

export const SimpleExample = (props: PictureProps) => (
  <Workflow
    phases={[
      { color: ready, steps: [150] },
      { color: fly, steps: [110] },
      { color: finish, steps: [130] },
    ]}
    {...props}
  />
);

export const ComplexExample = (props: PictureProps) => (
  <Workflow
    phases={[
      { color: prepare, steps: [120] },
      { color: ready, steps: [150, 110] },
      { color: fly, steps: [130] },
      { color: land, steps: [140, 90] },
      { color: finish, steps: [120] },
    ]}
    {...props}
  />
);

export const ProgressExample = (props: PictureProps) => (
  <Drawing size={[300, 190]} {...props}>
    <Screen height={190}>
      <Path d="M40 48h110" stroke={ready} strokeWidth={6} />
      <Path d="M150 48h110" stroke={gray6} strokeWidth={6} />
      <Step x={40} y={48} color={prepare} done />
      <Step x={95} y={48} color={ready} done />
      <Step x={150} y={48} color={fly} />
      <Step x={205} y={48} color={appColors.gray4} />
      <Step x={260} y={48} color={appColors.gray4} />
      <Path d="M150 68l9 12h-18z" fill={fly} />
      <Rect x={24} y={80} width={252} height={88} rx={10} fill={fly} />
      <CraftShape color="black" x={38} y={99} scale={0.72} />
      <TextLine x={126} y={112} width={120} color="black" />
      <TextLine x={126} y={136} width={80} color="black" />
    </Screen>
  </Drawing>
);

export const MissionHeaderArea = (props: PictureProps) => (
  <Drawing size={[300, 170]} {...props}>
    <Screen height={170}>
      <Path d="M2 96V16A14 14 0 0 1 16 2h268a14 14 0 0 1 14 14v80z" fill={darkNavyBackground} />
      <Path
        d="M30 36l-11 13 11 13"
        stroke="white"
        strokeWidth={5}
        strokeLinecap="round"
        strokeLinejoin="round"
        fill="none"
      />
      <TextLine x={56} y={38} width={150} color="white" thickness={10} />
      <TextLine x={56} y={62} width={56} color={appColors.gray4} />
      <Circle cx={258} cy={49} r={20} fill="white" />
      <CraftShape color={brandPrimary} x={243} y={40} scale={0.3} />
      <Path
        d="M142 78l8 8 8-8"
        stroke="white"
        strokeWidth={4}
        strokeLinecap="round"
        strokeLinejoin="round"
        fill="none"
      />
      <Circle cx={150} cy={82} r={24} stroke={appColors.vividGoldenYellow} strokeWidth={5} fill="none" />
      <TextLine x={28} y={126} width={200} />
      <TextLine x={28} y={148} width={130} />
    </Screen>
  </Drawing>
);
