/** Channel of the messages that the server sends: its id and name on Android, the thread id on iOS. */
export const OV_GENERAL_CHANNEL_ID = 'Aerowynd-Notification';
