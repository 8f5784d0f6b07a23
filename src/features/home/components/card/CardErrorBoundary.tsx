import type { ReactNode } from 'react';
import { StyleSheet, Text } from 'react-native';
import { useStore } from 'react-redux';
import { Pressable } from '@/components/buttons/presses';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { CatchFailure } from '@/features/crashLog/components/CatchFailure';
import { reportCrash } from '@/features/crashLog/service/reportCrash';
import { getSelectedOrg } from '@/features/missions/selectors/list';
import type { MissionId } from '@/features/missions/types';
import type { RootState } from '@/store/rootState';
import { styles } from './styles';

type Props = {
  missionId?: MissionId;
  /** After a failure, a new value makes the card render its content again. */
  resetKey: unknown;
  onPress?: () => void;
  fallbackText?: string;
  children: ReactNode;
};

/** Shows a fallback for a card that fails to render, so that the rest of the list stays usable. */
export const CardErrorBoundary = ({
  missionId,
  resetKey,
  onPress,
  fallbackText = 'This item could not be shown.',
  children,
}: Props) => {
  const store = useStore<RootState>();
  return (
    <CatchFailure
      retryOn={resetKey}
      onFailure={({ error, componentStack, focusedRoute }) => {
        const organisationId = getSelectedOrg(store.getState());
        return reportCrash(
          { boundary: 'card', error, componentStack, route: focusedRoute, organisationId, missionId },
          store.dispatch,
        );
      }}
      fallback={() => (
        <Pressable
          accessibilityRole={onPress && 'button'}
          disabled={!onPress}
          onPress={onPress}
          style={[styles.box, own.fallback]}
        >
          <Text style={own.text}>{fallbackText}</Text>
        </Pressable>
      )}
    >
      {children}
    </CatchFailure>
  );
};

const own = StyleSheet.create({
  fallback: { padding: moderateScale(16), backgroundColor: appColors.unsupportedGrey },
  text: { ...commonFonts.textMediumDp14Black, color: getTextColorOnFill(appColors.unsupportedGrey) },
});
