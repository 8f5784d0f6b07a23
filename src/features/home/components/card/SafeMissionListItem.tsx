import { CardErrorBoundary } from './CardErrorBoundary';
import { MissionListItem, type MissionListItemProps } from './MissionListItem';

/** A mission's card for use in lists: if it fails to render, it shows a message that still opens the mission. */
export const SafeMissionListItem = (props: MissionListItemProps) => {
  const { entry, onPressItem } = props;
  return (
    <CardErrorBoundary
      missionId={entry.mission.id}
      resetKey={entry.mission}
      onPress={() => onPressItem(entry)}
      fallbackText="This mission could not be shown. Your mission data is safe. Tap to open it."
    >
      <MissionListItem {...props} />
    </CardErrorBoundary>
  );
};
