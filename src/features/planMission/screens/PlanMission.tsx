// Not built yet.
export { Placeholder as PlanMission } from '@/navigation/Placeholder';
