import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { Button } from '@/components/buttons/Button';
import { LoadingScreen } from '@/components/panels/LoadingScreen';
import { fullNameOf } from '@/core/general';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getPlanMissionLoadingRegisters } from '@/features/asyncState/selectors';
import { getNetworkConnected } from '@/features/device/selectors';
import { getAuthUser } from '@/features/login/selectors';
import { SortieConfigCategory } from '@/features/missionWorkflow/types';
import { MultiplePickersWithSearch } from '@/features/sortie/components/pickers/MultiplePickersWithSearch';
import { updateCrewMember } from '../../actions/draft';
import { initiateFetchRegisterStatuses } from '../../actions/registers';
import {
  comparePersonByLastName,
  EMPTY_CREW_ROW,
  getCrewPickerPersons,
  isCompleteCrewRow,
  isPilotRole,
  joinCrew,
} from '../../rules/crew';
import {
  getCurrentDraftLockStatus,
  getCurrentPlanningMissionPersonnel,
  getCurrentPlanningMissionRoles,
  getNewMissionCrew,
} from '../../selectors';
import { type MissionCrewEntry, RegisterFetchScope } from '../../types';
import { fonts, GAP, styles } from '../styles';
import { CrewCard } from './CrewCard';

/** Edits a copy of the crew, without the user. Only "Select" writes it into the draft. */
export const CrewSelectionContent = ({ onBack }: { onBack: () => void }) => {
  const dispatch = useDispatch();
  const userId = useSelector(getAuthUser)?.id ?? 0;
  const personnel = useSelector(getCurrentPlanningMissionPersonnel);
  const roles = useSelector(getCurrentPlanningMissionRoles);
  const crew = useSelector(getNewMissionCrew);
  const isLocked = useSelector(getCurrentDraftLockStatus);
  const isConnected = useSelector(getNetworkConnected);
  const isChecking = useSelector(getPlanMissionLoadingRegisters);

  const others = crew.filter(({ personId }) => personId !== userId);
  const [shown] = useState(others);
  const [members, setMembers] = useState(others);
  const [pickerRow, setPickerRow] = useState<number | null>(null);
  const persons = personnel.filter(({ id }) => id !== userId).sort(comparePersonByLastName);
  const rows = members.length === 0 && persons.length > 0 ? [EMPTY_CREW_ROW] : members;

  const checkRegisters = (missionCrew: MissionCrewEntry[]) =>
    dispatch(initiateFetchRegisterStatuses({ missionCrew, scope: RegisterFetchScope.PERSONNEL_MISSION }));

  const updateRow = (index: number, change: Partial<MissionCrewEntry>) => {
    const row = { ...EMPTY_CREW_ROW, ...rows[index], ...change };
    const changed = rows.map((other, at) => (at === index ? row : other));
    setMembers(changed);
    if (row.personId && isPilotRole(roles.find(({ id }) => id === row.missionRoleId)))
      checkRegisters(changed.filter(isCompleteCrewRow));
  };

  const onSave = () => {
    // The office may have changed the crew while this screen was open.
    const missionCrew = joinCrew(others, shown, rows.filter(isCompleteCrewRow));
    dispatch(updateCrewMember(missionCrew, userId));
    checkRegisters(missionCrew);
    onBack();
  };

  return (
    <View style={own.screen}>
      <ScrollView contentContainerStyle={own.column}>
        {rows.map((row, index) => (
          <CrewCard
            key={index}
            row={row}
            person={persons.find(({ id }) => id === row.personId)}
            onPickPerson={() => setPickerRow(index)}
            onUpdateRole={(missionRoleId) => updateRow(index, { missionRoleId })}
            onAdd={rows.length < persons.length ? () => setMembers([...rows, EMPTY_CREW_ROW]) : undefined}
            onClose={
              rows.length > 1 || row.personId ? () => setMembers(rows.filter((_, at) => at !== index)) : undefined
            }
          />
        ))}
      </ScrollView>
      <View style={[own.column, styles.footer]}>
        {isLocked ? (
          <Button title="Back" onPress={onBack} style={styles.buttonDone} titleStyle={fonts.button} />
        ) : (
          <>
            <Button title="Cancel" onPress={onBack} style={styles.buttonCancel} titleStyle={own.cancel} />
            <Button title="Select" onPress={onSave} style={styles.buttonDone} titleStyle={fonts.button} />
          </>
        )}
      </View>
      {pickerRow !== null && !isLocked && (
        <MultiplePickersWithSearch
          isVisible={SortieConfigCategory.REMOTE_PILOT}
          singleSelect
          searchOnDataList
          activeTheme={appColors.rtfColor}
          dataList={getCrewPickerPersons(persons, rows, pickerRow).map((person) => ({
            id: person.id,
            name: fullNameOf(person),
            status: '',
            isSelected: person.id === rows[pickerRow]?.personId,
          }))}
          onDoneSelectOne={(id) => {
            updateRow(pickerRow, { personId: Number(id) });
            setPickerRow(null);
          }}
          onCancel={() => setPickerRow(null)}
        />
      )}
      {isConnected && isChecking && (
        <LoadingScreen
          icon="drone"
          text="Checking Register Status..."
          statusColor={appColors.missionPlanning.activeIconBGColor}
        />
      )}
    </View>
  );
};

const own = StyleSheet.create({
  screen: { flex: 1, backgroundColor: appColors.screenBackgroundColor },
  column: {
    alignSelf: 'center',
    width: '100%',
    maxWidth: moderateScale(560),
    padding: GAP,
  },
  cancel: { color: appColors.black },
});
