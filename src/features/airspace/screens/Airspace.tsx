// Not built yet.
export { Placeholder as Airspace } from '@/navigation/Placeholder';
