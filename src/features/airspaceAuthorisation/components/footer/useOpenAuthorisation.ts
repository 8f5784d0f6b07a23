import { useStore } from 'react-redux';
import { openLink } from '@/core/links';
import type { AuthorisationSettings } from '@/features/airspace/types';
import { getCurrentMission } from '@/features/missions/selectors/list';
import type { MissionId } from '@/features/missions/types';
import { navToWebView } from '@/features/webView/actions';
import type { RootState } from '@/store/rootState';
import { MobileAuthorisationUiMode } from '../../types';
import { getIsPlanning } from './selectors';

/** Saves the draft and then calls `goOn`, with the server's id if the draft was new. */
export type SaveDraftFirst = (goOn: (postedId?: number) => void) => void;

export const useOpenAuthorisation = (saveDraftFirst?: SaveDraftFirst) => {
  const store = useStore<RootState>();

  const open = (settings: AuthorisationSettings, missionId: MissionId) => {
    const url = `${settings.mobileAuthorisationUiUrl}/airspace-authorisation/${missionId}`;
    const mode = settings.mobileAuthorisationUiMode;
    if (mode === MobileAuthorisationUiMode.EMBEDDED) store.dispatch(navToWebView({ url, missionId }));
    if (mode === MobileAuthorisationUiMode.EXTERNAL) openLink(url, 'Opening the authorisation pages');
  };

  return (settings: AuthorisationSettings) => {
    const idAtTap = getCurrentMission(store.getState())?.id;
    if (idAtTap === undefined) return;
    if (!saveDraftFirst) return open(settings, idAtTap);
    saveDraftFirst((postedId) => {
      const missionId = typeof idAtTap === 'number' ? idAtTap : postedId;
      // A slow save may end after the user has left the form.
      if (missionId !== undefined && getIsPlanning(store.getState())) open(settings, missionId);
    });
  };
};
