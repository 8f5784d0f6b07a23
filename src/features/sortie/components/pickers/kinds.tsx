import { IconFA } from '@/components/icons/IconFA';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { SortieConfigCategory } from '@/features/missionWorkflow/types';

export const KINDS = {
  [SortieConfigCategory.REMOTE_PILOT]: { noun: 'Remote Pilot', icon: { name: 'user-friends', type: 'FontAwesome6' } },
  [SortieConfigCategory.RPA]: { noun: 'RPA', icon: { name: 'drone-front', type: 'FontAwesome' } },
  [SortieConfigCategory.BATTERY_SET]: { noun: 'Battery Set', icon: { name: 'battery-full', type: 'FontAwesome6' } },
  [SortieConfigCategory.EQUIPMENT]: { noun: 'Equipment', icon: { name: 'camera-cctv', type: 'FontAwesome' } },
};

export const getAddUnlistedHeader = (kind: SortieConfigCategory) => `Add Unlisted ${KINDS[kind].noun}`;

export const TypeIcon = ({ kind, size = 20 }: { kind: SortieConfigCategory; size?: number }) => (
  <IconFA {...KINDS[kind].icon} size={moderateScale(size)} color={appColors.black} />
);
