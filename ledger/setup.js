// The server and React's scheduler need these functions of Node, which jsdom hides.
const { clearImmediate, setImmediate } = require('node:timers');

Object.assign(globalThis, { clearImmediate, setImmediate });
