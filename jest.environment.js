// Ends a worker as soon as it has nothing left to do. Node would first release its memory page by page. After a few of
// our test files that takes longer than the half second that Jest gives a worker, and Jest reports a leak. A worker
// that a test keeps busy does not get here, and is still reported.
process.once('beforeExit', () => process.exit());

module.exports = require('jest-fixed-jsdom'); // jsdom with Node's fetch, URL and structuredClone
