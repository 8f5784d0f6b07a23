const unit = require('./jest.config.js');

// The ledger's walks alone: the real app in jsdom against the demo server.
module.exports = {
  ...unit,
  roots: ['<rootDir>/ledger'],
  setupFiles: [...unit.setupFiles, '<rootDir>/ledger/setup.js'],
  testMatch: ['<rootDir>/ledger/**/*.ledger.tsx'],
  transformIgnorePatterns: unit.transformIgnorePatterns.map((pattern) =>
    pattern.replace('/node_modules/(?!(', '/node_modules/(?!(cookie/|'),
  ),
};
