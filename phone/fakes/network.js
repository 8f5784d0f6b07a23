const { send } = require('../http');
const { emit, emitter, fakeExpoModules, fakeNativeModules, isAndroid, nothing, phone } = require('../native');

// The native side of fetch.
const { SharedObject } = globalThis.expo;
class NativeResponse extends SharedObject {
  get status() {
    return this.reply.status;
  }
  get _rawHeaders() {
    return Object.entries(this.reply.headers);
  }
  async text() {
    return this.reply.text;
  }
}
class NativeRequest extends SharedObject {
  constructor(response) {
    super();
    this.response = response;
  }
  async start(url, { method, headers }, body) {
    // iOS adds a form's type to a body without one; Android sends it without a type.
    const type = !isAndroid && body ? [['content-type', 'application/x-www-form-urlencoded']] : [];
    const cancelled = new Promise((_, reject) => {
      this.cancel = () => reject(new Error('Fetch request has been canceled'));
    });
    this.response.reply = await Promise.race([send(method, url, [...type, ...headers], body), cancelled]);
  }
  cancel() {}
}
fakeExpoModules({ ExpoFetchModule: { NativeRequest, NativeResponse } });

// The native side of XMLHttpRequest, which axios uses.
const exchange = async (id, method, url, headers, body) => {
  try {
    const reply = await send(method, url, headers, body.string);
    emit('didReceiveNetworkResponse', [id, reply.status, reply.headers, url]);
    emit('didReceiveNetworkData', [id, reply.text]);
    emit('didCompleteNetworkResponse', [id, null]);
  } catch (error) {
    emit('didCompleteNetworkResponse', [id, error.message]);
  }
};
let requests = 0;

let connection = { type: 'wifi', isConnected: true, isWifiEnabled: true, details: {} };
/** Changes only what the system reports: requests still arrive. */
phone.setConnected = (isConnected) => {
  connection = { ...connection, type: isConnected ? 'wifi' : 'none', isConnected };
  emit('netInfo.networkStatusDidChange', connection);
};

fakeNativeModules({
  Networking: {
    ...emitter,
    abortRequest: nothing,
    sendRequest: isAndroid
      ? (method, url, id, headers, body) => exchange(id, method, url, headers, body)
      : ({ method, url, headers, data }, started) => {
          requests += 1;
          started(requests);
          exchange(requests, method, url, Object.entries(headers), data);
        },
  },
  RNCNetInfo: {
    ...emitter,
    configure: nothing,
    getCurrentState: async () => connection,
  },
});
