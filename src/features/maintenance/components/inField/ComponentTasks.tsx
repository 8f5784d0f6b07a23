import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { IconFA } from '@/components/icons/IconFA';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { updateCurrentInFieldMaintenanceNotes, updateCurrentInFieldMaintenanceTasks } from '../../actions';
import { findPictureOfType, listComponentsOfType, type TaskIcon, taskIcons } from '../../rules/schematic';
import { getCurrentInFieldMaintenanceSchematic, getCurrentInFieldMaintenanceTasks } from '../../selectors';
import { ComponentTasksPicker, columns, TASK_ICON_SIZE } from './ComponentTasksPicker';
import { NotesModal } from './NotesModal';
import { SchematicThumbnail } from './SchematicThumbnail';

const Legend = ({ icons }: { icons: TaskIcon[] }) => (
  <View style={columns.right}>
    <Text style={styles.legend}>Maintenance Actions</Text>
    {icons.map(({ id, name, icon, iconFamily }) => (
      <View key={`${id} ${name}`} style={columns.cell}>
        <IconFA name={icon} type={iconFamily} size={TASK_ICON_SIZE} color={appColors.notSelected} />
        <Text style={styles.action}>{name}</Text>
      </View>
    ))}
  </View>
);

/** The components of one type, and what was done to each. */
export const ComponentTasks = ({ typeName }: { typeName: string }) => {
  const dispatch = useDispatch();
  const schematic = useSelector(getCurrentInFieldMaintenanceSchematic);
  const entries = useSelector(getCurrentInFieldMaintenanceTasks);
  const [notedId, setNotedId] = useState<number>();
  const picture = findPictureOfType(schematic, typeName);
  const icons = taskIcons(schematic);
  const findEntry = (id: number) => entries?.find(({ componentId }) => componentId === id);
  return (
    <>
      <View style={columns.row}>
        <View style={columns.left}>{picture && <SchematicThumbnail picture={picture} />}</View>
        <Legend icons={icons} />
      </View>
      {listComponentsOfType(schematic, typeName).map(({ id, designation }) => (
        <ComponentTasksPicker
          key={id}
          name={`${typeName} ${designation ?? ''}`}
          icons={icons}
          entry={findEntry(id)}
          onTaskPress={(taskTypeId) => dispatch(updateCurrentInFieldMaintenanceTasks({ componentId: id, taskTypeId }))}
          onNotePress={() => setNotedId(id)}
        />
      ))}
      {notedId !== undefined && (
        <NotesModal
          notes={findEntry(notedId)?.notes}
          onSave={(notes) => dispatch(updateCurrentInFieldMaintenanceNotes(notedId, notes))}
          onClose={() => setNotedId(undefined)}
        />
      )}
    </>
  );
};

const styles = StyleSheet.create({
  legend: { ...commonFonts.textMediumDp14Black, width: '100%', textAlign: 'center' },
  action: { ...commonFonts.textRegularDp10Gray2, width: moderateScale(58), textAlign: 'center' },
});
