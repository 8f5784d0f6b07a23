import { type ReactNode, useEffect, useRef, useState } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getNetworkConnected } from '@/features/device/selectors';
import { isServerId } from '@/features/missions/rules/ids';
import { getMissionById } from '@/features/missions/selectors/list';
import type { MissionId } from '@/features/missions/types';
import { MissionNotamsSection } from '@/features/notams/components/MissionNotamsSection';
import { NotamsHeader, NotamsSlimBox } from '@/features/notams/components/NotamsHeader';
import { useNotamSectionAccess } from '@/features/notams/components/useNotamSectionAccess';
import type { RootState } from '@/store/rootState';

/** Milliseconds that "Search" waits for the parent to begin saving. */
const SAVE_START_LIMIT = 5000;

type Saving = {
  /** Saves the mission so that it gets a server id. Without this handler the section only shows `notSavedMessage`. */
  onSave?: () => void;
  isSaving?: boolean;
  saveDisabledReason?: string | null;
  saveError?: string | null;
};

type Props = Saving & {
  missionId: MissionId | null | undefined;
  themeColor: string;
  /** The organisation's feature flag. */
  notamsEnabled: boolean;
  notSavedMessage?: string;
  heading?: ReactNode;
  contentStyle?: StyleProp<ViewStyle>;
};

/** Handles a press of "Search" while the mission still has to be saved. */
const useSaveFirst = ({ onSave, isSaving = false, saveDisabledReason, saveError }: Saving, hasMission: boolean) => {
  const [opensSearch, setOpensSearch] = useState(false);
  const [isAwaitingSave, setAwaitingSave] = useState(false);
  const [showsReason, setShowsReason] = useState(false);
  const isPressed = useRef(false);

  useEffect(() => {
    if (saveError || hasMission) setOpensSearch(false);
  }, [saveError, hasMission]);
  useEffect(() => {
    if (!saveDisabledReason) setShowsReason(false);
  }, [saveDisabledReason]);
  useEffect(() => {
    if (!isAwaitingSave) return;
    const release = () => {
      isPressed.current = false;
      setAwaitingSave(false);
    };
    if (isSaving || saveError) return release();
    const timer = setTimeout(() => {
      release();
      setOpensSearch(false);
    }, SAVE_START_LIMIT);
    return () => clearTimeout(timer);
  }, [isAwaitingSave, isSaving, saveError]);

  const onSearch = () => {
    if (isPressed.current) return;
    setShowsReason(Boolean(saveDisabledReason));
    if (saveDisabledReason) return;
    isPressed.current = true;
    setOpensSearch(true);
    setAwaitingSave(true);
    onSave?.();
  };
  const isBusy = isSaving || isAwaitingSave;
  return { opensSearch, isBusy, onSearch, reason: showsReason ? saveDisabledReason : null };
};

/** The NOTAMs of a mission that the server may not know yet. */
export const PlannedMissionNotams = (props: Props) => {
  const { missionId, themeColor, notamsEnabled, heading, contentStyle, onSave, saveError } = props;
  const { notSavedMessage = 'Save the mission to search and add NOTAMs.' } = props;
  const mission = useSelector((state: RootState) => (isServerId(missionId) ? getMissionById(state, missionId) : null));
  const isConnected = useSelector(getNetworkConnected);
  const { visible, enabled } = useNotamSectionAccess(mission, notamsEnabled);
  const { opensSearch, isBusy, onSearch, reason } = useSaveFirst(props, Boolean(mission));
  if (!visible) return null;

  const message = reason ?? (isConnected && !isBusy ? saveError : null);
  return (
    <>
      {heading}
      <View style={contentStyle}>
        {mission && (
          <MissionNotamsSection compact openSearchOnMount={opensSearch} {...{ mission, themeColor, notamsEnabled }} />
        )}
        {!mission && onSave && (
          <>
            <NotamsSlimBox>
              <NotamsHeader slim showSearch={enabled} isConnected={isConnected} disabled={isBusy} onSearch={onSearch} />
            </NotamsSlimBox>
            {Boolean(message) && (
              <Text accessibilityRole="alert" style={[styles.note, styles.failure]}>
                {message}
              </Text>
            )}
          </>
        )}
        {!mission && !onSave && <Text style={styles.note}>{notSavedMessage}</Text>}
      </View>
    </>
  );
};

const styles = StyleSheet.create({
  note: { ...commonFonts.textBoldDp14Gray1, paddingVertical: moderateScale(8), textAlign: 'center' },
  failure: { color: appColors.requiredTextColor },
});
