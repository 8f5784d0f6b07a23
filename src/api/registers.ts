import type { AxiosInstance } from 'axios';
import type { RegisterStatusEntry } from '@/features/planMission/types';
import { registersClient } from './client';
import { send } from './send';

type Parameters = { authorityId: number[]; at: string; managingOrganisationId: number };
type PersonnelParameters = Parameters & { personId: number[] };

const PATH = '/mobileapi/organisationAuthorities';

/**
 * Asks whether equipment and people are on the registers of authorities. The functions can be passed on as callbacks.
 */
export class RegistersApiService {
  constructor(readonly client: AxiosInstance) {}

  fetchRpaRegisterStatuses = (params: Parameters & { rpaId: number[] }) =>
    this.fetch('fetchRpaRegisterStatuses', 'rpaRegisterStatuses', params);

  fetchPersonnelRegisterStatuses = (params: PersonnelParameters) =>
    this.fetch('fetchPersonnelRegisterStatuses', 'personnelRegisterStatuses', params);

  fetchPersonnelMissionRegisterStatuses = ({
    timeOfDay = 'DAY',
    visualLineOfSight = 'VLOS',
    ...params
  }: PersonnelParameters & { rpaId: number[]; timeOfDay?: string; visualLineOfSight?: string }) =>
    this.fetch('fetchPersonnelMissionRegisterStatuses', 'personnelMissionRegisterStatuses', {
      ...params,
      timeOfDay,
      visualLineOfSight,
    });

  private fetch(name: string, path: string, params: object) {
    return send<RegisterStatusEntry[]>(name, { url: `${PATH}/${path}`, params }, { client: this.client });
  }
}

export const registersApi = new RegistersApiService(registersClient);
