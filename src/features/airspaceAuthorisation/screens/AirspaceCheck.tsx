// Not built yet.
export { Placeholder as AirspaceCheck } from '@/navigation/Placeholder';
