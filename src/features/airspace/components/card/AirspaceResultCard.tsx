import { useIsFocused } from '@react-navigation/native';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { useWindow } from '@/components/hooks/useWindow';
import { ConnectedSplitRenderModal } from '@/components/modals/SplitRenderModal';
import { AIRSPACE_CHECK_RESULT } from '@/core/constants/analyticsEvents';
import { appColors } from '@/core/palette';
import { elevationShadowStyle, moderateScale } from '@/core/sizes';
import { getAirspaceCheckLoading } from '@/features/asyncState/selectors';
import { renderMapLayerFeatures } from '@/features/map/components/info/featureInfo';
import { getMapDataLayers } from '@/features/map/selectors/mapStyle';
import { getNoticeListForAirspaceCheck, getShownFlightStatus } from '@/features/notices/selectors';
import { useBackButton } from '@/navigation/service/hooks';
import { CHECKING, getFooterStyle } from '../../rules/card/footer';
import { AIRSPACE_TAB_BUTTONS } from '../../rules/labels';
import { getMapLayersInfo } from '../../selectors';
import { AirspaceCheckLoadingIndicator, CheckingAirspace } from '../AirspaceCheckLoadingIndicator';
import { AirspaceConditions, type AirspaceConditionsProps } from '../conditions/AirspaceConditions';
import { AirspaceResults } from '../outcomes/AirspaceResults';
import { TabRow } from '../TabRow';
import { useAirspaceEvent } from '../useAirspaceEvent';
import { StatusFooter } from './StatusFooter';

type Props = Pick<AirspaceConditionsProps, 'applyRadiusChangeToFlightArea'> & {
  /** Whether the card shows no verdict, even if there is a result. */
  isUnsupported: boolean;
  /** Called with false to close the card. */
  onToggleAirspaceInfoButton: (isShown: boolean) => void;
};

const LayerInfo = ({ isLandscape }: { isLandscape: boolean }) => {
  const mapDataLayers = useSelector(getMapDataLayers);
  const mapLayerFeatures = useSelector(getMapLayersInfo);
  const { notices: airspaceNotices } = useSelector(getNoticeListForAirspaceCheck);
  return (
    <View style={styles.fill}>
      {renderMapLayerFeatures({ mapDataLayers, mapLayerFeatures, isLandscape, airspaceNotices })}
    </View>
  );
};

/** The result of the current check. In portrait it fills its parent, in landscape the whole screen. */
export const AirspaceResultCard = ({ isUnsupported, onToggleAirspaceInfoButton, ...host }: Props) => {
  const log = useAirspaceEvent(AIRSPACE_CHECK_RESULT);
  const { isLandscape } = useWindow();
  // The details of a notice open as a new screen. The card is hidden then, because it would cover them.
  const isInFront = useIsFocused();
  const flightStatus = useSelector(getShownFlightStatus);
  const isLoading = useSelector(getAirspaceCheckLoading);
  const [openTab, setOpenTab] = useState(0);
  const [isRuleModalOpen, updateRuleModalStatus] = useState(false);

  const close = () => {
    log('close_airspace_check_result');
    onToggleAirspaceInfoButton(false);
  };
  useBackButton(() => {
    if (isInFront) close();
    return isInFront;
  });

  const look = getFooterStyle(isUnsupported ? null : flightStatus);
  const dimmed = isRuleModalOpen && styles.dimmed;
  const tabs = (
    <TabRow
      tabs={AIRSPACE_TAB_BUTTONS}
      openIndex={openTab}
      onPress={(index) => {
        log(index === 0 ? 'airspace_check_tab_selected' : 'nearby_features_tab_selected');
        setOpenTab(index);
      }}
    />
  );
  const conditions = openTab === 0 && <AirspaceConditions isUnsupported={isUnsupported} {...host} />;
  const content =
    openTab === 0 ? (
      <AirspaceResults
        isUnsupported={isUnsupported}
        theme={look.icon.iconColor}
        updateRuleModalStatus={updateRuleModalStatus}
      />
    ) : (
      <LayerInfo isLandscape={isLandscape} />
    );
  const footer = (
    <StatusFooter
      look={isLoading ? CHECKING : look}
      onClose={close}
      onPlanned={() => onToggleAirspaceInfoButton(false)}
    />
  );

  if (!isLandscape)
    return (
      <View style={[styles.fill, styles.panel, dimmed]}>
        {tabs}
        {conditions}
        {content}
        {footer}
      </View>
    );
  return (
    <ConnectedSplitRenderModal
      isAlwaysSplit
      hideLeftButton
      hideRightButton
      isVisible={isInFront}
      onBack={close}
      onCloseModal={close}
      leftScreen={
        <View style={[StyleSheet.absoluteFill, dimmed]}>
          {tabs}
          {content}
          {openTab === 0 && <AirspaceCheckLoadingIndicator />}
        </View>
      }
      rightScreen={
        <View style={[styles.pane, dimmed]}>
          {conditions}
          {isLoading && <CheckingAirspace />}
        </View>
      }
      rightScreenFooter={<View style={[styles.paneFooter, dimmed]}>{footer}</View>}
    />
  );
};

const styles = StyleSheet.create({
  fill: { flex: 1, width: '100%' },
  panel: { borderRadius: moderateScale(10), backgroundColor: appColors.white, ...elevationShadowStyle(5) },
  pane: { flexGrow: 1, width: '100%' },
  paneFooter: { margin: moderateScale(10) },
  dimmed: { opacity: 0.1 },
});
