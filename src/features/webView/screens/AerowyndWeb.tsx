// Not built yet.
export { Placeholder as AerowyndWeb } from '@/navigation/Placeholder';
