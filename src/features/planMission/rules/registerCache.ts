import { isEqual } from 'es-toolkit';
import type { OrgRegisterStatuses } from '../types';

const noRegisters = {
  rpaRegisterStatuses: [],
  personnelRegisterStatuses: [],
  personnelMissionRegisterStatuses: [],
  rpaRegisterFetchError: false,
  personnelRegisterFetchError: false,
  personnelMissionRegisterFetchError: false,
};

/** Changes an organisation's statuses. Returns the same list if no value differs, so that no screen redraws. */
export const updateRegisters = (
  registers: OrgRegisterStatuses[],
  organisationId: number | null | undefined,
  change: Partial<OrgRegisterStatuses>,
): OrgRegisterStatuses[] => {
  if (organisationId == null) return registers;
  const held = registers.find(({ managingOrganisationId }) => managingOrganisationId === organisationId);
  if (!held) return [...registers, { managingOrganisationId: organisationId, ...noRegisters, ...change }];
  const changed = { ...held, ...change };
  return isEqual(held, changed) ? registers : registers.map((entry) => (entry === held ? changed : entry));
};

export const clearRegisters = (registers: OrgRegisterStatuses[], organisationId: number | null | undefined) =>
  registers.some(({ managingOrganisationId }) => managingOrganisationId === organisationId)
    ? updateRegisters(registers, organisationId, { ...noRegisters, hasFetchedPersonnelMissionRegisters: false })
    : registers;
