const { runInNewContext } = require('node:vm');
const { fakeNativeModules, nothing, phone } = require('../native');

/** The page that the web view really holds, whatever it has reported, and what the app has done to it. */
const page = {
  url: 'about:blank',
  received: [],
  stepsBack: 0,
  /** Replaces `dispatchCommand` for all views. A script runs in the page that is shown at that moment. */
  command: (_view, name, [script]) => {
    const target = (at) => ({ dispatchEvent: ({ data }) => page.received.push({ at, ...JSON.parse(data) }) });
    if (name === 'goBack') page.stepsBack += 1;
    else if (name === 'postMessage') phone.problems.push('postMessage serves any page that is shown by then');
    else if (name === 'injectJavaScript')
      runInNewContext(script, {
        location: new URL(page.url),
        window: target('window'),
        document: target('document'),
        MessageEvent,
      });
  },
};

class MessageEvent {
  constructor(_type, { data }) {
    this.data = data;
  }
}

phone.page = page;

fakeNativeModules({
  RNCWebViewModule: { isFileUploadSupported: async () => true, shouldStartLoadWithLockIdentifier: nothing },
});
