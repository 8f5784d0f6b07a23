// For the tests of a flight's set-up and records: an open mission with a choice of everything, on the real store.

import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
// biome-ignore lint/correctness/noUndeclaredDependencies: only tests import this file.
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import type { ComponentType } from 'react';
import { flightRecordsAmendmentRoot } from '@/features/flightRecords/sagas/root';
import { PropulsionSystem, ResourceStatus } from '@/features/maintenance/types';
import { getCurrentMissionResult } from '@/features/missions/selectors/currentResult';
import { type DisplayableMission, type MissionResult, MissionStatus } from '@/features/missions/types';
import { CoreRole } from '@/features/organisations/types';
import type { BatterySet, Equipment, EquipmentCategory, RpaType } from '@/features/planMission/types';
import { navigationRef } from '@/navigation/service/navigation';
import { buildCraft, buildMission, buildMissionResult, buildOrganisation, buildPerson } from './builders';
import { buildMember, buildPlanningDetails } from './buildPlanningDetails';
import { OnPhone } from './screens';
import { signedIn, startApp } from './startApp';

const usable = { status: ResourceStatus.SERVICEABLE, isDummy: false };

const batterySet = (id: number, name: string, batteryTypeId: number): BatterySet => ({
  ...usable,
  id,
  name,
  batteries: [{ manufacturerSerialNumber: `B-${id}`, batteryTypeMake: 'Volt', batteryTypeModel: 'V1', batteryTypeId }],
});
const equipment = (id: number, name: string, equipmentCategory: EquipmentCategory): Equipment => ({
  ...usable,
  id,
  name,
  equipmentType: { equipmentCategory },
});
const rpaType = (id: number, propulsionSystem: PropulsionSystem): RpaType => ({
  id,
  make: 'Skyworks',
  model: `S${id}`,
  propulsionSystem,
  compatibleBatteryTypeIdList: [1],
});

const MISSION = {
  missionCrewDetails: [
    { person: buildPerson({ id: 12, firstName: 'Ben', lastName: 'Cole' }), role: {} },
    { person: buildPerson(), role: { coreRole: CoreRole.PILOT_IN_COMMAND } },
  ],
  crafts: [
    buildCraft({ associatedBatterySetIdList: [43] }),
    buildCraft({ id: 22, nickname: 'Heron' }),
    buildCraft({ id: 23, nickname: 'Mule', rpaTypeId: 32 }),
  ],
  rpaTypes: { 31: rpaType(31, PropulsionSystem.ELECTRIC), 32: rpaType(32, PropulsionSystem.FUEL) },
  equipment: [equipment(51, 'Camera', 'PAYLOAD'), equipment(52, 'Monitor', 'MONITOR')],
};

const UNLISTED = {
  unlistedPersonnel: [{ id: 'uma', firstName: 'Uma', lastName: 'Fox' }],
  unlistedRpas: [{ id: 'loan', name: 'Loan Drone' }],
  unlistedBatterySets: [{ id: 'spare', name: 'Spare' }],
  unlistedEquipment: [{ id: 'mast', name: 'Mast' }],
};

const Stack = createNativeStackNavigator();

/** Shows the first of `screens`, by route. */
export const openFlights = async (
  screens: Record<string, ComponentType>,
  local: Partial<MissionResult>,
  mission: Partial<DisplayableMission> = {},
) => {
  cleanup();
  const phone = await startApp([flightRecordsAmendmentRoot], {
    ...signedIn,
    MissionListReducer: {
      organisationList: [buildOrganisation({ featureFlags: ['equipment'] })],
      orgSelected: 5,
      missionList: [buildMission({ ...MISSION, ...mission })],
      additionalDataMissionList: [
        { id: 1, batterySets: [batterySet(41, 'Set A', 1), batterySet(42, 'Set B', 2), batterySet(43, 'Set C', 2)] },
      ],
    },
    MissionResultsReducer: {
      missionResults: [buildMissionResult({ status: MissionStatus.FLYING, ...UNLISTED, ...local })],
    },
    MissionSelectionReducer: { currentMissionId: 1 },
    PlanMissionReducer: {
      missionPlanningDetails: [
        buildPlanningDetails({
          aircrafts: [buildCraft({ id: 9, nickname: 'Condor' })],
          personnel: [buildMember(9, 'Cy', 'Dow')],
        }),
      ],
    },
  });
  const MainStack = () => (
    <Stack.Navigator screenOptions={{ headerShown: false }}>
      {Object.entries(screens).map(([name, Shown]) => (
        <Stack.Screen key={name} name={name}>
          {() => <Shown />}
        </Stack.Screen>
      ))}
    </Stack.Navigator>
  );
  await act(async () => {
    render(
      <OnPhone store={phone.store}>
        <NavigationContainer ref={navigationRef}>
          <Stack.Navigator screenOptions={{ headerShown: false }}>
            <Stack.Screen name="mainStack" component={MainStack} />
          </Stack.Navigator>
        </NavigationContainer>
      </OnPhone>,
    );
  });
  return { ...phone, result: () => phone.select(getCurrentMissionResult) as MissionResult };
};

/**
 * Presses the controls with these names or texts, one after the other. If several have the same name, the one in front
 * counts.
 */
export const tap = async (...names: string[]) => {
  for (const name of names) {
    const controls = [...screen.queryAllByLabelText(name), ...screen.queryAllByText(name)].filter(
      (element) => element.closest('button, [role=radio], [role=checkbox], [role=tab]') !== null,
    );
    const control = controls.findLast((element) => element.closest('[aria-modal]')) ?? controls.at(-1);
    if (!control) throw new Error(`No control "${name}" in: ${document.body.textContent}`);
    await act(async () => fireEvent.click(control));
  }
};

/** Finds an entry of a picker. Its name may end with its status. */
export const entryNamed = (name: string, role = 'radio') =>
  screen.getByRole(role, { name: (label) => label === name || label.startsWith(`${name}, `) });

/** Chooses an entry in a picker that allows only one. */
export const choose = (name: string) => act(async () => fireEvent.click(entryNamed(name)));

export const type = (field: string, value: string) =>
  act(async () => fireEvent.change(screen.getByRole('textbox', { name: field }), { target: { value } }));

afterEach(cleanup);
