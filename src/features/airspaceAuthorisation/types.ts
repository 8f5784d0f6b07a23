import type { Geometry } from 'geojson';
import type { AuthorisationStatus, AuthorisationType, Validity } from '@/features/airspace/types';

/** How an authority's authorisation pages open. */
export enum MobileAuthorisationUiMode {
  NONE = 'NONE',
  EMBEDDED = 'EMBEDDED',
  EXTERNAL = 'EXTERNAL',
}

export type AuthorisationGridCell = {
  cellId: string;
  /** In feet. */
  ceiling?: { value?: number };
};

export type AuthorisationMessage = {
  from: string;
  updateTime: string;
  message: string;
};

/** The permission for a mission's flight that an outside aviation authority issued. */
export type AirspaceAuthorisation = {
  id: number;
  status: AuthorisationStatus;
  validity: Validity;
  authorisationType: AuthorisationType;
  updateTime: string;
  startTime: string;
  endTime: string;
  /** Feet above ground level. */
  maximumHeight?: number;
  /** An entry may hold an HTML anchor. */
  conditionList: string[];
  activeGridCellList?: AuthorisationGridCell[];
  messageList?: AuthorisationMessage[];
  operatingArea: Geometry;
  operatorsCertificate?: {
    identifier: string;
    authorityType: { abbreviation: string; identifierLabel: string };
  };
  rpic?: { firstName: string; lastName: string };
};
