import type { RouteProp } from '@react-navigation/native';
import { isEqual } from 'es-toolkit';
import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { Container } from '@/components/frame/Container';
import { NavigationBar } from '@/components/frame/NavigationBar';
import { useWindow } from '@/components/hooks/useWindow';
import { ScrollPanel } from '@/components/panels/ScrollPanel';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { acceptApprovalConditions, updateApprovalConditionsOnly } from '@/features/missions/actions/approvals';
import { nowToTheSecond } from '@/features/missions/rules/instants';
import { termsOf } from '@/features/missions/rules/merge/mergeApprovals';
import {
  getApprovalConditions,
  getCurrentMissionSubStep,
  getCurrentSortieStatus,
} from '@/features/missions/selectors/currentResult';
import { getCurrentMission } from '@/features/missions/selectors/list';
import { getActionButtonColor } from '@/features/sortie/rules/flightRecordStep';
import { SortieStatus } from '@/features/sortie/types';
import { useGoBackOnBackButton } from '@/navigation/service/hooks';
import { backTo, goBack } from '@/navigation/service/navigation';
import type { MainStackParams } from '@/navigation/service/routes';
import { ApprovalConditionsCard } from '../components/approvals/ApprovalConditionsCard';
import { ApprovalMessageCard } from '../components/approvals/ApprovalMessageCard';
import { isAcceptedOnServer } from '../rules/approvals';

type Props = { route?: Partial<RouteProp<MainStackParams, 'approvalConditionsView'>> };

/** Shows the conditions of one approval. The pilot can accept them, unless the screen was opened only for reading. */
export const ApprovalConditionsView = ({ route }: Props) => {
  const approvalId = route?.params?.approvalId;
  const dispatch = useDispatch();
  const window = useWindow();
  const mission = useSelector(getCurrentMission);
  const entry = useSelector(getApprovalConditions)?.find(({ id }) => id === approvalId);
  const isAborted = useSelector(getCurrentSortieStatus) === SortieStatus.ABORTED;
  const stepThemeColor = getActionButtonColor(useSelector(getCurrentMissionSubStep), isAborted);
  const present = mission?.approvals?.find(({ id }) => id === approvalId) ?? null;
  // The approval stays as it was opened, even after a refresh: the pilot must only accept what they have read.
  const [approval, setApproval] = useState(present);
  if (!approval && present) setApproval(present);
  const isAccepted = Boolean(entry?.approvalConditionsAccepted) || isAcceptedOnServer(present);

  const clearViewOnly = () => {
    if (mission && approvalId !== undefined) dispatch(updateApprovalConditionsOnly(mission.id, approvalId, false));
  };
  const onOpen = useEffectEvent(() => {
    if (approvalId === undefined) backTo('missionDetail', { missionId: mission?.id });
  });
  const onGone = useEffectEvent(clearViewOnly);
  useEffect(() => {
    onOpen();
    return () => onGone();
  }, []);
  useGoBackOnBackButton();

  return (
    <Container safeAreaContentColor={appColors.white}>
      <NavigationBar window={window} header="Mission" onBack={goBack} />
      <ScrollPanel style={styles.page} contentContainerStyle={styles.cards}>
        {mission && entry ? (
          <>
            <ApprovalConditionsCard
              latestApproval={approval}
              stepThemeColor={stepThemeColor}
              isToBeAccepted={!entry.isApprovalConditionsViewOnly && !isAccepted}
            />
            {!entry.isApprovalConditionsViewOnly && (
              <ApprovalMessageCard
                latestApproval={approval}
                stepThemeColor={stepThemeColor}
                approvalConditionsAccepted={isAccepted}
                onAcceptApprovalConditions={() => {
                  if (isEqual(termsOf(approval), termsOf(present)))
                    dispatch(acceptApprovalConditions(mission.id, entry.id, nowToTheSecond()));
                  clearViewOnly();
                  goBack();
                }}
              />
            )}
          </>
        ) : (
          <Text style={styles.notFound}>
            Approval not found. Sync to the server via pull to refresh in mission list screen.
          </Text>
        )}
      </ScrollPanel>
    </Container>
  );
};

const styles = StyleSheet.create({
  page: { backgroundColor: appColors.screenBackgroundColor },
  cards: { padding: moderateScale(12), gap: moderateScale(12) },
  notFound: { ...commonFonts.textRegularDp16Black, margin: moderateScale(20), textAlign: 'center' },
});
