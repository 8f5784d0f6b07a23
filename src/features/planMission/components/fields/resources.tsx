import { xor } from 'es-toolkit';
import { type ComponentProps, useEffect, useRef, useState } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { ArrowButton } from '@/components/buttons/ArrowButton';
import { appColors } from '@/core/palette';
import { getPlanMissionLoadingRegisters } from '@/features/asyncState/selectors';
import { getNetworkConnected } from '@/features/device/selectors';
import { getAuthUser } from '@/features/login/selectors';
import { getSelectedOrgIsPersonalOrg } from '@/features/missions/selectors/list';
import { SortieConfigCategory } from '@/features/missionWorkflow/types';
import { MultiplePickersWithSearch } from '@/features/sortie/components/pickers/MultiplePickersWithSearch';
import { alerts } from '@/platform/alerts';
import { keyboard } from '@/platform/keyboard';
import { forceUpdateRpas, recalculateWorkflow, updateEquipmentList } from '../../actions/draft';
import { navToCrewSelectionScreen } from '../../actions/navigation';
import { getAdditionalCrewRow, getEquipmentRow, getRpaRow, getRpicRow } from '../../rules/fields/resources';
import { hasRpa } from '../../rules/form/validation';
import {
  getRegisterStatusCustomStyle,
  getRegisterStatusLabel,
  getWorstRegisterStatus,
} from '../../rules/registerStatuses';
import {
  getCurrentPlanningDetails,
  getPersonnelMissionRegisterFetchError,
  getPersonnelMissionRegisterStatuses,
  getRpaRegisterFetchError,
  getRpaRegisterStatuses,
} from '../../selectors';
import { InputList } from '../crew/InputList';
import { useFormState } from '../form/formState';
import { RpaPickersWithSearch } from '../pickers/RpaPickersWithSearch';
import { NotesField } from './inputs';
import { useDraftValue } from './useField';

const colors = appColors.missionPlanning;
const NO_DETAILS = { aircrafts: [], rpaTypeList: [], equipmentList: [], personnel: [], missionRoles: [] };

const usePlanningDetails = () => useSelector(getCurrentPlanningDetails) ?? NO_DETAILS;

const useChosenResources = () => ({
  craftIds: useDraftValue('craftIds'),
  equipmentIds: useDraftValue('equipmentIds'),
  isDummy: useDraftValue('isDummy'),
  workgroupId: useDraftValue('workgroupId'),
});

const useRegisterStatus = (status: Parameters<typeof getRegisterStatusLabel>[0], hasFetchError: boolean) => {
  const isConnected = useSelector(getNetworkConnected);
  const isLoading = useSelector(getPlanMissionLoadingRegisters);
  const fetched = { isConnected, hasFetchError };
  return {
    style: getRegisterStatusCustomStyle(status, fetched),
    line: {
      customOptionalSubtitle: isLoading ? 'Checking...' : `Status: ${getRegisterStatusLabel(status, fetched)}`,
      customOptionalSubtitleLoading: isLoading && isConnected,
    },
  };
};

type ButtonProps = ComponentProps<typeof ArrowButton> & {
  onPress: () => void;
  /** Shown once something is chosen. */
  register?: ReturnType<typeof useRegisterStatus>;
};

const ResourceButton = ({ register, onPress, ...button }: ButtonProps) => {
  const form = useFormState();
  return (
    <ArrowButton
      type="FontAwesome"
      name="drone-front"
      borderStyle="dashed"
      borderColor={colors.defaultIconBoardColor}
      iconColor={colors.defaultIconColor}
      fulfilledBackgroundColor={register?.style.colors.fulfilledBackgroundColor ?? colors.activeIconBGColor}
      {...(button.isFulfilled && register?.line)}
      {...button}
      onPress={() => {
        keyboard.dismiss();
        form.checkToCollapseMissionName();
        onPress();
      }}
    />
  );
};

export const RpaField = () => {
  const form = useFormState();
  const dispatch = useDispatch();
  const typeId = useDraftValue('missionTypeId');
  const versionId = useDraftValue('missionWorkflowVersionId');
  const { chosen, dataList, ...texts } = getRpaRow(usePlanningDetails(), useChosenResources());
  const worst = getWorstRegisterStatus(chosen, useSelector(getRpaRegisterStatuses));
  const register = useRegisterStatus(worst, useSelector(getRpaRegisterFetchError));
  const [isPicking, setPicking] = useState(false);

  const onAddRpaDone = (ids: number[]) => {
    setPicking(false);
    // If the selection is unchanged, keep its order: that of the list could make another RPA the primary one.
    if (form.isLocked || xor(ids, chosen).length === 0) return;
    dispatch(forceUpdateRpas(ids));
    dispatch(recalculateWorkflow(versionId, ids));
  };

  return (
    <>
      <ResourceButton
        {...texts}
        required
        register={register}
        isFulfilled={chosen.length > 0}
        disabled={!typeId || !versionId || form.isLocked}
        onPress={() => setPicking(true)}
      />
      {isPicking && (
        <RpaPickersWithSearch
          dataList={dataList}
          viewOnly={form.isLocked}
          activeTheme={appColors.rtfColor}
          onDone={onAddRpaDone}
          onCancel={() => setPicking(false)}
        />
      )}
    </>
  );
};

/** While the draft is locked the list can still be opened to look at it. */
export const EquipmentField = () => {
  const form = useFormState();
  const dispatch = useDispatch();
  const { chosen, dataList, ...texts } = getEquipmentRow(usePlanningDetails(), useChosenResources());
  const [isPicking, setPicking] = useState(false);

  const onEquipmentDone = (ids: number[]) => {
    setPicking(false);
    if (form.isLocked) return;
    dispatch(updateEquipmentList(ids));
  };

  return (
    <>
      <ResourceButton {...texts} isFulfilled={chosen.length > 0} onPress={() => setPicking(true)} />
      {isPicking && (
        <MultiplePickersWithSearch
          isVisible={SortieConfigCategory.EQUIPMENT}
          dataList={dataList}
          viewOnly={form.isLocked}
          activeTheme={appColors.rtfColor}
          onDone={(ids) => onEquipmentDone(ids.map(Number))}
          onCancel={() => setPicking(false)}
        />
      )}
    </>
  );
};

/** The pilot in command is always the user, so there is nothing to choose. */
export const RpicField = () => {
  const form = useFormState();
  const userId = useSelector(getAuthUser)?.id;
  const craftIds = useDraftValue('craftIds');
  const row = getRpicRow(usePlanningDetails(), useDraftValue('missionCrew'), userId);
  const entry = useSelector(getPersonnelMissionRegisterStatuses).find(({ entityId }) => entityId === userId);
  const { style, line } = useRegisterStatus(entry, useSelector(getPersonnelMissionRegisterFetchError));

  const rpicAlertShown = useRef(false);
  // During a logout the form is still shown for a moment, without a user.
  const isIncorrect = !row && userId !== undefined;
  useEffect(() => {
    if (!isIncorrect || rpicAlertShown.current) return;
    rpicAlertShown.current = true;
    alerts.show('Incorrect RPIC', 'Please contact the organisation admin to complete the setup of this role', [
      { text: 'OK' },
    ]);
  }, [isIncorrect]);

  if (!row) return null;
  return (
    <InputList
      {...row}
      {...line}
      customStyle={style}
      convertedList={[]}
      isFulfilled
      isDisabled={!hasRpa({ craftIds }) || form.isLocked}
      viewOnly={form.isLocked}
      onToggle={form.checkToCollapseMissionName}
      onSelect={() => undefined}
    />
  );
};

export const AdditionalCrewField = () => {
  const dispatch = useDispatch();
  const isPersonalOrg = useSelector(getSelectedOrgIsPersonalOrg);
  const row = getAdditionalCrewRow(usePlanningDetails(), useDraftValue('missionCrew'), useSelector(getAuthUser)?.id);
  const worst = getWorstRegisterStatus(row?.personIds ?? [], useSelector(getPersonnelMissionRegisterStatuses));
  const register = useRegisterStatus(worst, useSelector(getPersonnelMissionRegisterFetchError));
  if (isPersonalOrg || !row) return null;
  return (
    <ResourceButton
      {...row}
      type="FontAwesome5"
      name="user-friends"
      register={register}
      onPress={() => dispatch(navToCrewSelectionScreen())}
    />
  );
};

export const CrewNotesField = () => {
  const hasCrew = useDraftValue('missionCrew').length > 0;
  return useSelector(getSelectedOrgIsPersonalOrg) ? null : <NotesField name="crewNotes" isReady={hasCrew} />;
};
