import { type ReactNode, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Swipeable, { type SwipeableMethods } from 'react-native-gesture-handler/ReanimatedSwipeable';
import { useSelector, useStore } from 'react-redux';
import { IconFA } from '@/components/icons/IconFA';
import { SpinningIcon } from '@/components/icons/SpinningIcon';
import { ConnectedAdvancedModal, ModalDetails } from '@/components/modals';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { clearClonedMissions, cloneMission } from '@/features/missions/actions/copies';
import type { RootState } from '@/store/rootState';
import { getCloneDetails, getHasCloneFeature, getMayStartClone } from '../../selectors/cloning';
import type { MissionListEntry } from '../../types';

type Props = {
  entry: MissionListEntry;
  /** The card's background colour. */
  fill: string;
  /** Whether the card is being swiped open or is open. */
  isSwiping: boolean;
  onSwiping: (isSwiping: boolean) => void;
  onSwipeItem?: () => boolean;
  children: ReactNode;
};

const THRESHOLD = 40;
const ICON_SIZE = moderateScale(30);
const NOTHING_EXCLUDED = [''];

const Row = ({ entry, fill, isSwiping, onSwiping, onSwipeItem, children }: Props) => {
  const store = useStore<RootState>();
  const row = useRef<SwipeableMethods>(null);
  const [details, setDetails] = useState<ReturnType<typeof getCloneDetails>>();

  const close = () => {
    setDetails(undefined);
    onSwiping(false);
    row.current?.close();
  };
  const onOpen = () => {
    const state = store.getState();
    if (!onSwipeItem?.() && getMayStartClone(state)) {
      setDetails(getCloneDetails(state, entry.mission.id));
      return;
    }
    close();
    store.dispatch(clearClonedMissions([]));
  };
  const clone = () => {
    store.dispatch(clearClonedMissions([]));
    store.dispatch(cloneMission(entry.mission.id));
  };

  return (
    <>
      <Swipeable
        ref={row}
        friction={2}
        leftThreshold={THRESHOLD}
        rightThreshold={THRESHOLD}
        enableTrackpadTwoFingerGesture
        onSwipeableWillOpen={() => onSwiping(true)}
        onSwipeableWillClose={() => onSwiping(false)}
        onSwipeableOpen={onOpen}
        renderLeftActions={() => (
          <View style={own.action}>
            {isSwiping ? (
              <SpinningIcon size={ICON_SIZE} color={fill} />
            ) : (
              <IconFA type="FontAwesome5" name="clone" size={ICON_SIZE} color={fill} />
            )}
          </View>
        )}
      >
        {children}
      </Swipeable>
      {details && (
        <ConnectedAdvancedModal
          isVisible
          header="Do you want to clone this mission?"
          themeColor={appColors.brandPrimaryDarker}
          onRightButtonPress={clone}
          onCloseModal={close}
        >
          <ModalDetails details={details} excludedKeys={NOTHING_EXCLUDED} />
        </ConnectedAdvancedModal>
      )}
    </>
  );
};

/** Lets the user swipe a card to the right to clone its mission, if the organisation has that feature. */
export const SwipeToClone = (props: Props) => (useSelector(getHasCloneFeature) ? <Row {...props} /> : props.children);

const own = StyleSheet.create({
  action: { width: moderateScale(70), alignItems: 'center', justifyContent: 'center' },
});
