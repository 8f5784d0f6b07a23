import { sessionPart } from '@/core/session';
import { alerts } from '@/platform/alerts';
import { deviceInfo } from '@/platform/deviceInfo';

type Kind = 'location' | 'backgroundLocation' | 'camera' | 'files' | 'photos' | 'notifications';

/** `automatic`: the app asks by itself, not because the user tapped. */
export type RequestOptions = { automatic?: boolean };

/** The explanations that Android users see before the system asks for a permission. */
export const DISCLOSURE_TEXT: Record<Kind, { title: string; message: string }> = {
  location: {
    title: 'Use Your Location',
    message:
      "Aerowynd uses your device's precise location to check airspace for your flight area and to record where each flight takes place for your compliance records.",
  },
  backgroundLocation: {
    title: 'Record Location During Flights',
    message:
      'Aerowynd collects location data to record where your flight takes place for your compliance records, even when the app is closed or not in use during an active flight (for example, while you\'re using your drone\'s flight app). To allow this, choose "Allow all the time" on the next screen. Location is only recorded during active flights.',
  },
  camera: {
    title: 'Use Your Camera',
    message:
      'Aerowynd uses your camera to take photos you choose to attach, such as insurance and incident photos. Photos are only taken when you press the camera button.',
  },
  files: {
    title: 'Access Flight Log Files',
    message:
      'Aerowynd can collect flight logs from your flight control app. To do this it needs access to the files on this device. Only flight log files are read.',
  },
  photos: {
    title: 'Access Your Photos',
    message:
      "Aerowynd needs access to your device's storage so you can choose photos to attach to your missions and records. Only the photos you pick are used.",
  },
  notifications: {
    title: 'Send Notifications',
    message:
      'Aerowynd sends notifications for flight reminders and alerts, such as when a flight area or authorisation is about to expire. Exact alarms let these reminders arrive on time.',
  },
};

const asked = sessionPart(() => ({ refused: new Set<Kind>(), open: new Map<Kind, Promise<boolean>>() }));

const ask = async (kind: Kind): Promise<boolean> => {
  const { title, message } = DISCLOSURE_TEXT[kind];
  const answer = await alerts.show(title, message, [{ text: 'Not now', style: 'cancel' }, { text: 'Continue' }], {
    cancelable: true,
  });
  const isAccepted = answer === 'Continue';
  if (isAccepted) asked().refused.delete(kind);
  else asked().refused.add(kind);
  return isAccepted;
};

/**
 * Explains a permission and returns whether the system may now ask for it. After a refusal, the app no longer asks by
 * itself, but still does when the user taps.
 */
export const showDisclosure = async (kind: Kind, { automatic = false }: RequestOptions = {}): Promise<boolean> => {
  if (deviceInfo.os !== 'android') return true;
  const { refused, open } = asked();
  if (automatic && refused.has(kind)) return false;
  const running = open.get(kind) ?? ask(kind).finally(() => open.delete(kind));
  open.set(kind, running);
  return running;
};
