import { View } from 'react-native';
import { missionDetailsStyles } from '@/components/styles/sheets';
import { appColors } from '@/core/palette';
import { Serviceability } from '../types';

export const VERDICTS = {
  [Serviceability.SERVICEABLE]: { title: 'Serviceable', color: appColors.rtfColor },
  [Serviceability.UNSERVICEABLE]: { title: 'Unserviceable', color: appColors.unserviceableRed },
};

export const verdictOf = (safeToUse: boolean) => (safeToUse ? VERDICTS.SERVICEABLE : VERDICTS.UNSERVICEABLE);

export const Dot = ({ color }: { color: string }) => (
  <View style={[missionDetailsStyles.syncStatus, { backgroundColor: color }]} />
);
