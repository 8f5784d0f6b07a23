import { BlankIndications } from '@/components/panels/BlankIndications';

/** Not built yet: the maintenance logs of the mission's RPAs, and the way to in-field maintenance. */
export const MaintenanceView = () => <BlankIndications message="Maintenance is not available in this version." />;
