import { noop } from 'es-toolkit';
import { useImperativeHandle, useRef, useState } from 'react';
import { Platform } from 'react-native';
import { WebView as NativeWebView } from 'react-native-webview';
import { loadable } from './origin';
import type { WebViewProps } from './types';

/** Where pages expect the library's messages. */
const LISTENER = Platform.OS === 'android' ? 'document' : 'window';

/**
 * The library's `postMessage` serves whatever page is there by then, and its reports can be ahead of that page (iOS) or
 * behind it (Android). So the script looks for itself: no page can forge `location`.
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
      // Android would tell the device's position to every page that asks, also to those behind foreign links.
      geolocationEnabled={false}
      onNavigationStateChange={onNavigate}
      onMessage={({ nativeEvent }) => onMessage(nativeEvent.data, nativeEvent.url)}
      onError={noop} // the library shows the failure, and without a handler also warns
      onContentProcessDidTerminate={() => view.current?.reload()}
      // Android's view is dead for good then, and would not go back either. A page that crashed it would do so again.
      onRenderProcessGone={({ nativeEvent }) => {
        onNavigate({ url: '', canGoBack: false });
        if (!nativeEvent.didCrash) setLife(life + 1);
      }}
    />
  );
};
