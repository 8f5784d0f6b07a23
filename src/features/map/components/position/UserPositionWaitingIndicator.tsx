import { useSelector } from 'react-redux';
import { LoadingScreen } from '@/components/panels/LoadingScreen';
import { appColors } from '@/core/palette';
import { useGeolocationService } from '@/features/device/components/useGeolocationService';
import { getLocationActivation } from '@/features/device/selectors';

type Props = { indicatorColor?: string };

export const UserPositionWaitingIndicator = ({ indicatorColor = appColors.missionPlanning.activeIconColor }: Props) => {
  const { active, enabled } = useSelector(getLocationActivation);
  const { hasValidLocation } = useGeolocationService();
  if (!active || !enabled || hasValidLocation) return null;
  return <LoadingScreen icon="radar" text="Waiting for GPS..." statusColor={indicatorColor} />;
};
