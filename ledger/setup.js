// The server and React's scheduler use it; jsdom hides Node's.
const { clearImmediate, setImmediate } = require('node:timers');

Object.assign(globalThis, { clearImmediate, setImmediate });
