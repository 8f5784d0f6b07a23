const { setImmediate: nextTurn } = require('node:timers/promises');
const JsdomEnvironment = require('jest-fixed-jsdom'); // jsdom with Node's fetch, URL and structuredClone

// Ends a worker as soon as it has nothing left to do. Node would first release its memory page by page. After a few of
// our test files that takes longer than the half second that Jest gives a worker, and Jest reports a leak. A worker
// that a test keeps busy does not get here, and is still reported.
process.once('beforeExit', () => process.exit());

/** Calls `goOn` after enough turns of the event loop for everything that reads or writes the device's files. */
const pause = async (goOn) => {
  for (let turn = 0; turn < 100; turn++) await nextTurn();
  goOn();
};

/**
 * `jest.advanceTimersByTimeAsync` pauses before it begins and after each timer. Jest's own clock pauses for a
 * millisecond of real time, which is too short on a busy machine. Here it pauses for a number of turns instead.
 */
module.exports = class extends JsdomEnvironment {
  constructor(config, context) {
    super(config, context);
    const { global, fakeTimersModern } = this;
    const { setTimeout } = global;
    global.setTimeout = pause; // the new clock keeps this function for its pauses
    this.fakeTimersModern = new fakeTimersModern.constructor({ config: config.projectConfig, global });
    global.setTimeout = setTimeout;
  }
};
