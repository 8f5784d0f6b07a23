import { takeEvery } from 'typed-redux-saga';
import { navigate } from '@/navigation/service/navigation';
import { navToWebView } from '../actions';

const openWebView = ({ payload: { params } }: ReturnType<typeof navToWebView>) =>
  navigate('aerowyndWeb', { url: params?.url, title: params?.title, missionId: params?.missionId });

export function* webViewRoot() {
  yield* takeEvery(navToWebView, openWebView);
}
