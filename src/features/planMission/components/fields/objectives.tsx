import { type ComponentType, useState } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { getCurrentOrgOfflineMissionPlanningReady } from '@/features/offlineMode/selectors';
import { getOrgObjectiveTypeList, getOrgProjectList, getOrgWorkgroups } from '@/features/organisations/selectors';
import { updateGeneralMissionDetails } from '../../actions/draft';
import { getChosenLabel, getRowTexts, toOptionalChoices, VIEW_ALL } from '../../rules/fields/rows';
import { isInputTextValid } from '../../rules/form/validation';
import { PlanMissionTitles } from '../../types';
import { InputList } from '../crew/InputList';
import { useFormState } from '../form/formState';
import { InputText } from '../form/InputText';
import {
  type ListPickerProps,
  ObjectiveTypeListPicker,
  ProjectListPicker,
  WorkgroupPicker,
} from '../pickers/listPickers';
import { closeAfterBlur, FieldInput, NotesField } from './inputs';
import { toListProps, useDraftValue, useField, useHasName } from './useField';

const { DEFAULT_SUBTITLE, SUBTITLE_OPTIONAL, TITLE_MISSION_NAME } = PlanMissionTitles;

export const MissionNameField = () => {
  const form = useFormState();
  const name = useDraftValue('name');
  const dispatch = useDispatch();
  const isOpen = form.isMissionNameActive && !form.isLocked;
  return (
    <InputText
      {...getRowTexts(TITLE_MISSION_NAME, DEFAULT_SUBTITLE, name, isOpen)}
      isActive={isOpen}
      isFulfilled={isInputTextValid(name)}
      disabled={form.isLocked}
      viewOnly={form.isLocked}
      onPress={() => form.setMissionNameActive(!isOpen)}
    >
      <FieldInput
        accessibilityLabel={TITLE_MISSION_NAME}
        value={name ?? ''}
        onChangeText={(text) => {
          dispatch(updateGeneralMissionDetails(TITLE_MISSION_NAME, text));
        }}
        onSubmitEditing={() => form.setMissionNameActive(false)}
        onBlur={() => {
          if (isInputTextValid(name)) closeAfterBlur(() => form.setMissionNameActive(false));
        }}
      />
    </InputText>
  );
};

const OPTIONAL_LISTS = {
  projectId: { title: PlanMissionTitles.TITLE_PROJECT, none: 'No Project' },
  workgroupId: { title: PlanMissionTitles.TITLE_WORKGROUP, none: 'No Workgroup' },
  missionObjectiveTypeId: { title: PlanMissionTitles.TITLE_MISSION_OBJECTIVES, none: 'No Objective' },
} as const;

type ListProps<Entry> = {
  name: keyof typeof OPTIONAL_LISTS;
  entries: readonly Entry[];
  Picker: ComponentType<ListPickerProps>;
  onChanged?: (entry: Entry | undefined, former: Entry | undefined) => void;
};

const OptionalListField = <Entry extends { id: number; name: string }>(props: ListProps<Entry>) => {
  const { name, entries, Picker, onChanged } = props;
  const field = useField();
  const chosen = useDraftValue(name);
  const isOfflineReady = useSelector(getCurrentOrgOfflineMissionPlanningReady);
  const [isPicking, setPicking] = useState(false);
  if (entries.length === 0) return null;

  const { title, none } = OPTIONAL_LISTS[name];
  const items = toOptionalChoices(none, entries);

  const find = (id: number | null | undefined) => entries.find((entry) => entry.id === id);

  const select = (id: number | null) => {
    setPicking(id === VIEW_ALL.id);
    const entry = find(id);
    const value = entry?.id ?? null;
    if (!id || value === (chosen ?? null)) return;
    field.dispatch(updateGeneralMissionDetails(title, value));
    onChanged?.(entry, find(chosen));
    if (isOfflineReady) field.form.refreshOfflineDraft();
  };

  return (
    <>
      <InputList
        {...toListProps(field)}
        {...getRowTexts(title, SUBTITLE_OPTIONAL, getChosenLabel(items, chosen), field.isOpen)}
        convertedList={[...items, VIEW_ALL]}
        isOptional
        isFulfilled={Boolean(chosen)}
        onSelect={select}
      />
      {isPicking && <Picker title={title} dataList={items} viewOnly={field.form.isLocked} onDone={select} />}
    </>
  );
};

export const ProjectField = () => (
  <OptionalListField name="projectId" entries={useSelector(getOrgProjectList)} Picker={ProjectListPicker} />
);

export const WorkgroupField = () => (
  <OptionalListField
    name="workgroupId"
    entries={useSelector(getOrgWorkgroups)}
    Picker={WorkgroupPicker}
    onChanged={useFormState().setDefaultFromWorkgroup}
  />
);

export const ObjectiveTypeField = () => (
  <OptionalListField
    name="missionObjectiveTypeId"
    entries={useSelector(getOrgObjectiveTypeList)}
    Picker={ObjectiveTypeListPicker}
  />
);

export const ObjectiveDescriptionField = () => (
  <NotesField name="missionObjective" isReady={useHasName()} closesOnBlur />
);
