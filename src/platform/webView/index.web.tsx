import { useEffect, useEffectEvent, useImperativeHandle, useRef } from 'react';
import { loadable, originOf } from './origin';
import type { WebViewProps } from './types';

type Report = { url?: unknown; canGoBack?: unknown; text?: unknown };

/** The app cannot read the address of a page in a frame, so the pages report it themselves. */
export const WebView = ({ ref, url, label, onNavigate, onMessage }: WebViewProps) => {
  const frame = useRef<HTMLIFrameElement>(null);
  const hasReported = useRef(false);
  useImperativeHandle(ref, () => ({
    post: (text, origin) => frame.current?.contentWindow?.postMessage(text, origin),
    goBack: () => frame.current?.contentWindow?.postMessage({ orvaneFrame: 'back' }, '*'),
  }));

  const hear = useEffectEvent(({ source, origin, data }: MessageEvent<{ orvanePage?: Report } | null>) => {
    const report = data?.orvanePage;
    if (!report || !source || source !== frame.current?.contentWindow) return;
    if (typeof report.text === 'string') return onMessage(report.text, origin);
    hasReported.current = true;
    const claimed = String(report.url);
    onNavigate({ url: originOf(claimed) === origin ? claimed : origin, canGoBack: report.canGoBack === true });
  });
  useEffect(() => {
    const listener = (event: MessageEvent) => hear(event);
    window.addEventListener('message', listener);
    return () => window.removeEventListener('message', listener);
  }, []);

  // A page that has reported nothing would not obey `goBack` either.
  const onLoad = () => {
    if (!hasReported.current) onNavigate({ url: '', canGoBack: false });
    hasReported.current = false;
  };

  return (
    <iframe
      ref={frame}
      src={loadable(url)}
      title={label}
      sandbox="allow-scripts allow-same-origin allow-forms allow-modals allow-popups allow-downloads"
      onLoad={onLoad}
      style={{ flex: 1, width: '100%', minHeight: 0, border: 0 }}
    />
  );
};
