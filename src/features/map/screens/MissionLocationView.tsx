// Not built yet.
export { Placeholder as MissionLocationView } from '@/navigation/Placeholder';
