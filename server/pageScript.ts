/**
 * The script by which a page talks with the app: on a phone through the web view, in a browser through the frame
 * around it. A frame cannot see a page's address, so the page reports it. `onData` gets what the app sends; `tell`
 * sends a text, or without one only the address.
 */
export const pageScript = (canGoBack: string, body: string): string => `<script>
const canGoBack = () => ${canGoBack};
const tell = (text) => {
  if (window.ReactNativeWebView) { if (text !== undefined) window.ReactNativeWebView.postMessage(text); }
  else if (parent !== window) parent.postMessage({ orvanePage: { url: location.href, canGoBack: canGoBack(), text } }, '*');
};
const hear = ({ data, source }) => {
  if (!window.ReactNativeWebView && source !== parent) return;
  let value = data;
  if (typeof data === 'string') { try { value = JSON.parse(data); } catch { return; } }
  if (!value || typeof value !== 'object') return;
  if (value.orvaneFrame === 'back') return history.back();
  onData(value, data);
};
window.addEventListener('message', hear);
document.addEventListener('message', hear);
window.addEventListener('pageshow', ({ persisted }) => persisted && tell());
tell();
${body}
</script>`;
