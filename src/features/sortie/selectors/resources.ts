import { createSelector } from '@reduxjs/toolkit';
import { getCurrentMissionBatterySets, getCurrentMissionEquipment } from '@/features/missions/selectors/currentMission';
import {
  getCurrentMissionResultsUnlistedBatterySets,
  getCurrentMissionResultsUnlistedEquipments,
  getCurrentMissionResultsUnlistedPersonnel,
  getCurrentMissionResultsUnlistedRpas,
} from '@/features/missions/selectors/currentResult';
import { getCurrentMission } from '@/features/missions/selectors/list';
import { getCurrentPlanningDetails } from '@/features/planMission/selectors';
import type { FlightResources } from '../rules/choices';

export const getFlightResources = createSelector(
  [
    getCurrentMission,
    getCurrentMissionBatterySets,
    getCurrentMissionEquipment,
    getCurrentMissionResultsUnlistedPersonnel,
    getCurrentMissionResultsUnlistedRpas,
    getCurrentMissionResultsUnlistedBatterySets,
    getCurrentMissionResultsUnlistedEquipments,
    getCurrentPlanningDetails,
  ],
  (mission, batterySets, equipment, personnel, rpas, unlistedSets, unlistedEquipment, planning): FlightResources => ({
    crew: mission?.missionCrewDetails ?? [],
    crafts: mission?.crafts ?? [],
    rpaTypes: mission?.rpaTypes,
    batterySets,
    equipment: equipment ?? [],
    unlistedPersonnel: personnel ?? [],
    unlistedRpas: rpas ?? [],
    unlistedBatterySets: unlistedSets ?? [],
    unlistedEquipment: unlistedEquipment ?? [],
    rpaTypeList: planning?.rpaTypeList ?? [],
    equipmentList: planning?.equipmentList ?? [],
    craftList: planning?.aircrafts ?? [],
    personnel: planning?.personnel ?? [],
  }),
);
