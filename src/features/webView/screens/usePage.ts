import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useStore } from 'react-redux';
import { logException } from '@/core/logging';
import type { Session } from '@/core/tokens';
import { getSelectedOrg } from '@/features/missions/selectors/list';
import { refreshMissionInMissionPlanning } from '@/features/planMission/actions/saving';
import { goBack } from '@/navigation/service/navigation';
import type { WebViewHandle, WebViewProps } from '@/platform/webView/types';
import type { RootState } from '@/store/rootState';
import { ASKS_FOR_PARAMS, ASKS_FOR_TOKENS, readReport } from '../rules/pageReports';
import { leadsBackToApp, START_ADDRESS, trustedOrigin } from '../rules/pages';
import { readTokensForPage, storeRefreshTokenOfPage } from '../service/pageTokens';

/** Handles the page's messages and navigation. `url` is the address with which the screen was opened, if any. */
export const usePage = (url: string | undefined, session: Session) => {
  const store = useStore<RootState>();
  const view = useRef<WebViewHandle>(null);
  const firstAddress = url || START_ADDRESS;
  // A ref instead of state, so that handlers see the newest value even before the next render.
  const shown = useRef({ address: firstAddress, canGoBack: false });
  const isFocused = useIsFocused();
  const [isDone, setDone] = useState(leadsBackToApp(firstAddress));
  const [isReady, setReady] = useState(false);

  // `goBack` closes whichever screen is on top. So it is called only once, even if a phone reports the address several
  // times, and never while another screen covers this one.
  const leave = useEffectEvent(() => {
    if (url) store.dispatch(refreshMissionInMissionPlanning());
    goBack();
  });
  useEffect(() => {
    if (isDone && isFocused) leave();
  }, [isDone, isFocused]);

  const onNavigate: WebViewProps['onNavigate'] = (page) => {
    shown.current = { address: page.url || shown.current.address, canGoBack: page.canGoBack };
    if (leadsBackToApp(shown.current.address)) setDone(true);
  };

  const onBack = () => {
    if (!isFocused) return false;
    const { address, canGoBack } = shown.current;
    if (canGoBack && address !== START_ADDRESS) view.current?.goBack();
    else setDone(true);
    return true;
  };

  const answer = (message: object) => {
    const origin = trustedOrigin(shown.current.address, url);
    if (origin && getSelectedOrg(store.getState()) && !session.hasEnded())
      view.current?.post(JSON.stringify(message), origin);
  };

  const hear = async (text: string, sender: string) => {
    if (!trustedOrigin(sender, url)) return;
    const report = readReport(text);
    setReady(report !== null);
    if (text === ASKS_FOR_TOKENS) answer(await readTokensForPage());
    if (text === ASKS_FOR_PARAMS) answer({ webviewParams: { organisationId: getSelectedOrg(store.getState()) } });
    if (report?.refreshToken) await storeRefreshTokenOfPage(report.refreshToken, session);
  };
  const onMessage = (text: string, sender: string) =>
    hear(text, sender).catch((failure) => logException(failure, 'AerowyndWeb'));

  return { view, firstAddress, isReady, onNavigate, onMessage, onBack };
};
