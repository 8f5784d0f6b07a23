import { StyleSheet, Text, View } from 'react-native';
import { TouchableOpacity } from '@/components/buttons/presses';
import { IconFA } from '@/components/icons/IconFA';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { NOTE, type TaskIcon } from '../../rules/schematic';
import { isFilled, isTaskSelected } from '../../rules/tasks';
import type { CurrentMaintenanceTask } from '../../types';
import { THEME_COLOR } from './look';

type Props = {
  name: string;
  icons: TaskIcon[];
  /** The tasks and the note that have been recorded for the component. */
  entry?: CurrentMaintenanceTask;
  onTaskPress: (taskTypeId: number) => void;
  onNotePress: () => void;
};

export const TASK_ICON_SIZE = moderateScale(25);

/** The row of one component, with a button for each thing that can be recorded for it. */
export const ComponentTasksPicker = ({ name, icons, entry, onTaskPress, onNotePress }: Props) => {
  const fulfilled = isFilled(entry);
  return (
    <View style={[columns.row, styles.row, fulfilled && styles.fulfilled]}>
      <Text style={[columns.left, styles.name, fulfilled && styles.onFill]}>{name}</Text>
      <View style={columns.right}>
        {icons.map((task) => {
          const isNote = task.name === NOTE.name;
          const isChosen = !isNote && isTaskSelected(entry, task.id);
          return (
            <TouchableOpacity
              key={`${task.id} ${task.name}`}
              accessibilityRole={isNote ? 'button' : 'checkbox'}
              accessibilityLabel={`${task.name}: ${name}`}
              aria-checked={isNote ? undefined : isChosen}
              onPress={() => (isNote ? onNotePress() : onTaskPress(task.id))}
              style={columns.cell}
            >
              <View style={[styles.circle, isChosen && styles.chosen]}>
                <IconFA
                  name={task.icon}
                  type={task.iconFamily}
                  size={TASK_ICON_SIZE}
                  color={isChosen ? appColors.black : appColors.notSelected}
                />
              </View>
            </TouchableOpacity>
          );
        })}
      </View>
    </View>
  );
};

/** Shared with the legend, so that each name stands above its buttons. */
export const columns = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  left: { width: '30%' },
  right: { width: '70%', flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-evenly' },
  cell: { width: moderateScale(50), alignItems: 'center', paddingVertical: moderateScale(4) },
});

const CIRCLE = moderateScale(40);

const styles = StyleSheet.create({
  row: {
    minHeight: moderateScale(60),
    paddingVertical: moderateScale(4),
    borderRadius: moderateScale(10),
    backgroundColor: appColors.defaultSelectorBackgroundColor,
  },
  fulfilled: { backgroundColor: THEME_COLOR },
  name: { ...commonFonts.textMediumDp14Black, paddingLeft: moderateScale(8) },
  onFill: { color: appColors.white },
  circle: {
    width: CIRCLE,
    height: CIRCLE,
    borderRadius: CIRCLE / 2,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: appColors.white,
  },
  chosen: { backgroundColor: appColors.confirmGreen },
});
