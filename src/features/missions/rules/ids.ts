/** False for the local id of a mission that the server does not know yet. */
export { isServerRegisteredId as isServerId } from '@/core/ids';
