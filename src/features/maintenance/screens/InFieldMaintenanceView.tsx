import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { FooterButtons } from '@/components/buttons/FooterButtons';
import { Container } from '@/components/frame/Container';
import { useWindow } from '@/components/hooks/useWindow';
import { ConnectedAdvancedModal } from '@/components/modals';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { RecordsHeader } from '@/features/flightRecords/components/RecordsHeader';
import { updateRpaServiceabilitySignoff } from '@/features/missions/actions/run';
import { useGoBackOnBackButton } from '@/navigation/service/hooks';
import { goBack } from '@/navigation/service/navigation';
import { storeInFieldMaintenance } from '../actions';
import { InFieldMaintenancePanels } from '../components/inField/InFieldMaintenancePanels';
import { THEME_COLOR } from '../components/inField/look';
import { UnserviceableModal } from '../components/UnserviceableModal';
import { declareUnserviceable } from '../rules/signoff';
import { getCurrentInFieldMaintenance } from '../selectors';

const TITLE = 'Maintenance Activity';
const BACKGROUND = appColors.defectPurple;

const QUESTIONS = {
  leave: { body: 'This maintenance activity record will not be saved', rightButtonText: 'Leave' },
  submit: { body: 'Submit the in field maintenance', rightButtonText: 'Confirm' },
};

/**
 * Both "unserviceable" and "defect" sign the RPA off as unserviceable. Only "unserviceable" also stores the activity.
 */
type Dialog = keyof typeof QUESTIONS | 'unserviceable' | 'defect';

/** Records what was done to an RPA on site, and whether it is still safe to use. */
export const InFieldMaintenanceView = () => {
  const dispatch = useDispatch();
  const { isLandscape } = useWindow();
  const activity = useSelector(getCurrentInFieldMaintenance);
  const [dialog, setDialog] = useState<Dialog>();
  const [serviceable, setServiceable] = useState<boolean>();
  useGoBackOnBackButton();

  const rpaId = activity?.resourceId;
  // Choosing another RPA empties the tasks. Forget the declaration too, because it was about the previous RPA.
  if (serviceable !== undefined && !activity?.tasks.length) setServiceable(undefined);
  const close = () => setDialog(undefined);

  const submit = () => {
    if (activity) dispatch(storeInFieldMaintenance(activity.missionId, true));
    goBack();
  };
  const signOff = (reason: string | null, issues: boolean[]) => {
    if (activity && rpaId) {
      dispatch(updateRpaServiceabilitySignoff(activity.missionId, declareUnserviceable(rpaId, issues, reason)));
      if (dialog === 'unserviceable') dispatch(storeInFieldMaintenance(activity.missionId, false));
    }
    goBack();
  };

  const subTitle = <Text style={styles.subTitle}>In-Field</Text>;
  return (
    <Container
      statusBarColor={appColors.black}
      barStyle="light-content"
      safeAreaContentColor={BACKGROUND}
      safeAreaBottomColor={BACKGROUND}
    >
      <RecordsHeader title={TITLE} right={isLandscape && subTitle} />
      {!isLandscape && subTitle}
      <View style={styles.cards}>
        <InFieldMaintenancePanels
          serviceable={serviceable}
          onActivityComplete={setServiceable}
          onDefect={() => setDialog('defect')}
        />
      </View>
      <FooterButtons
        fill={BACKGROUND}
        onLeftButtonPress={() => setDialog('leave')}
        rightButtonDisabled={serviceable === undefined}
        onRightButtonPress={() => setDialog(serviceable ? 'submit' : 'unserviceable')}
      />
      {(dialog === 'leave' || dialog === 'submit') && (
        <ConnectedAdvancedModal
          isVisible
          header={TITLE}
          themeColor={THEME_COLOR}
          leftButtonText="Cancel"
          {...QUESTIONS[dialog]}
          onRightButtonPress={dialog === 'submit' ? submit : goBack}
          onCloseModal={close}
          style={styles.dialog}
        />
      )}
      <UnserviceableModal
        key={rpaId}
        isVisible={dialog === 'unserviceable' || dialog === 'defect'}
        themeColor={THEME_COLOR}
        onConfirmUnserviceableModal={signOff}
        onCloseUnserviceableModal={close}
      />
    </Container>
  );
};

const styles = StyleSheet.create({
  subTitle: { ...commonFonts.textMediumDp16White, paddingHorizontal: moderateScale(16), textAlign: 'center' },
  cards: { flex: 1 },
  dialog: { width: '86%', height: moderateScale(260) },
});
