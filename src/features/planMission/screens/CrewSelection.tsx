// Not built yet.
export { Placeholder as CrewSelection } from '@/navigation/Placeholder';
