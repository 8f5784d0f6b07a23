/** Not built yet: the rows of the airspace check and the authorisation. */
export const NewMissionAirspaceCheckFooter = (_props: object) => null;
