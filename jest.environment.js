// Left to itself, Node unmaps its heap page by page once nothing is left to do. After a few of our test files that takes
// longer than the half second that Jest gives a worker, and Jest reports a leak. So a process that is done leaves at once;
// one that a test keeps busy never gets here, and is still reported.
process.once('beforeExit', () => process.exit());

module.exports = require('jest-fixed-jsdom'); // jsdom with Node's fetch, URL and structuredClone
