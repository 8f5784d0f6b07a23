import type { PushMessage } from '@/platform/pushMessages/types';

/** Will show the message; the user's list of notifications, which comes from the server, has it either way. */
export const onMessageReceived = async (_message: PushMessage): Promise<void> => {};
