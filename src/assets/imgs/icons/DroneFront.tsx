import { Drawing, type PictureProps } from '../../picture';
import { CraftShape } from '../Craft';

export const DroneFront = ({ color = 'black', ...props }: PictureProps) => (
  <Drawing size={[100, 100]} {...props}>
    <CraftShape color={color} y={18} />
  </Drawing>
);
