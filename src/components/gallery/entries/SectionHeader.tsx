import { appColors } from '@/core/palette';
import { SectionHeader, SectionHeaderAdvanced } from '../../texts/SectionHeader';
import type { Entry } from '../entry';

export const entry: Entry = {
  name: 'SectionHeader',
  states: {
    usual: <SectionHeader name="Flight Details" />,
    'dark band, long title': (
      <SectionHeader
        name="Airspace Notices of the Day and of the Night"
        style={{ borderTopColor: appColors.darkNavyBackground }}
      />
    ),
    advanced: <SectionHeaderAdvanced name="Battery" />,
  },
};
