import { appColors } from '@/core/palette';
import { Tag } from '../../texts/Tag';
import type { Entry } from '../entry';

export const entry: Entry = {
  name: 'Tag',
  states: {
    done: <Tag text="Acknowledged" color={appColors.rtfColor} />,
    required: <Tag text="Ack. Required" color={appColors.requiredTextColor} />,
  },
};
