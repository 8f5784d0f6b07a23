import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { CollapsibleSelections } from '@/components/panels/CollapsibleSelections';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { updateServiceabilityInputText } from '@/features/missionDetails/actions/screen';
import { updateRpaServiceabilitySignoff } from '@/features/missions/actions/run';
import { getCurrentMissionResultsServiceabilitySignoff } from '@/features/missions/selectors/currentResult';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { findSignoff } from '../rules/signoff';
import { getRpasToSignOff } from '../selectors';
import { CraftPicture } from './CraftPicture';
import { NOT_SIGNED_OFF, SignoffRow } from './SignoffRow';

/**
 * Lets the pilot declare each RPA of the open mission serviceable or not. The answers are sent when the mission is
 * completed.
 */
export const Serviceability = () => {
  const dispatch = useDispatch();
  const missionId = useSelector(getCurrentMissionId);
  const rpas = useSelector(getRpasToSignOff);
  const signoffs = useSelector(getCurrentMissionResultsServiceabilitySignoff);

  useEffect(() => {
    const clearText = () => void dispatch(updateServiceabilityInputText(''));
    clearText();
    return clearText;
  }, [dispatch]);

  if (missionId === null) return null;
  return (
    <View style={styles.rows}>
      {rpas.length === 0 && (
        <CollapsibleSelections
          label="No RPA recorded for this mission"
          subtitle={NOT_SIGNED_OFF}
          isCollapsed
          viewingMode
          image={<CraftPicture fill={appColors.unfinished} />}
        />
      )}
      {rpas.map((rpa) => (
        <SignoffRow
          key={rpa.id}
          rpa={rpa}
          signoff={findSignoff(signoffs, rpa.id)}
          onDeclare={(signoff) => dispatch(updateRpaServiceabilitySignoff(missionId, signoff))}
        />
      ))}
    </View>
  );
};

const styles = StyleSheet.create({ rows: { width: '100%', gap: moderateScale(10) } });
