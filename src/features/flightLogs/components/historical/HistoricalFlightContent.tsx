import { useState } from 'react';
import { ScrollView, View } from 'react-native';
import { useWindow } from '@/components/hooks/useWindow';
import { flex } from '@/components/styles/layout';
import { HistoricalFlightsStatus } from '../../types';
import { cardStyles } from '../styles';
import { DateSelection, type Period } from './DateSelection';
import { HeaderCard } from './HeaderCard';
import { PopupMessages } from './PopupMessages';
import { UploadProcess } from './UploadProcess';
import { useSearchStage } from './useSearchStage';

const { SEARCH, UPLOADING, UPLOADED, NEW_SEARCH } = HistoricalFlightsStatus;

export const HistoricalFlightContent = () => {
  const { isLandscape } = useWindow();
  const stage = useSearchStage();
  const [period, setPeriod] = useState<Period>({});
  const header = <HeaderCard stage={stage} />;
  return (
    <View style={[flex.flex_1, flex.row]}>
      {isLandscape && (
        <ScrollView style={flex.flex_1} contentContainerStyle={[cardStyles.stack, { paddingRight: 0 }]}>
          {header}
        </ScrollView>
      )}
      <ScrollView style={flex.flex_1} contentContainerStyle={cardStyles.stack}>
        {!isLandscape && header}
        {stage === SEARCH && <DateSelection period={period} onChange={setPeriod} />}
        {[UPLOADING, UPLOADED, NEW_SEARCH].includes(stage) && <UploadProcess />}
      </ScrollView>
      <PopupMessages stage={stage} period={period} />
    </View>
  );
};
