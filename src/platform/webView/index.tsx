import { noop } from 'es-toolkit';
import { useImperativeHandle, useRef, useState } from 'react';
import { Platform } from 'react-native';
import { WebView as NativeWebView } from 'react-native-webview';
import { loadable } from './origin';
import type { WebViewProps } from './types';

/** The object on which pages listen for the library's messages. */
const LISTENER = Platform.OS === 'android' ? 'document' : 'window';

/**
 * A script that delivers a text only if the page has the right origin. The library's `postMessage` would give it to
 * any page that is shown by then, and its reports of the page can come too early (iOS) or too late (Android). No page
 * can forge `location`.
 */
const delivery = (text: string, origin: string) =>
  `if (location.origin === ${JSON.stringify(origin)}) ` +
  `${LISTENER}.dispatchEvent(new MessageEvent('message', ${JSON.stringify({ data: text })})); true;`;

export const WebView = ({ ref, url, label, onNavigate, onMessage }: WebViewProps) => {
  const view = useRef<NativeWebView>(null);
  const [life, setLife] = useState(0);
  useImperativeHandle(ref, () => ({
    post: (text, origin) => view.current?.injectJavaScript(delivery(text, origin)),
    goBack: () => view.current?.goBack(),
  }));
  return (
    <NativeWebView
      key={life}
      ref={view}
      source={{ uri: loadable(url) }}
      accessibilityLabel={label}
      // Otherwise Android would give the device's position to every page that asks, even on other websites.
      geolocationEnabled={false}
      onNavigationStateChange={onNavigate}
      onMessage={({ nativeEvent }) => onMessage(nativeEvent.data, nativeEvent.url)}
      onError={noop} // the library shows the failure itself; without a handler it would also warn
      onContentProcessDidTerminate={() => view.current?.reload()}
      // Android's view can no longer be used, so a new one takes its place, unless the page itself has crashed it and
      // would do so again.
      onRenderProcessGone={({ nativeEvent }) => {
        onNavigate({ url: '', canGoBack: false });
        if (!nativeEvent.didCrash) setLife(life + 1);
      }}
    />
  );
};
