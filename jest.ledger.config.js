const unit = require('./jest.config.js');

// Runs only the ledger's walks: the real app in jsdom against the demo server.
module.exports = {
  ...unit,
  roots: ['<rootDir>/ledger'],
  runtime: '<rootDir>/ledger/runtime.js',
  // React's production build, as users run it. It is several times as fast.
  moduleNameMapper: {
    ...unit.moduleNameMapper,
    '^(react|scheduler)$': '<rootDir>/node_modules/$1/cjs/$1.production.js',
    '^react/jsx-runtime$': '<rootDir>/node_modules/react/cjs/react-jsx-runtime.production.js',
    '^react-dom$': '<rootDir>/node_modules/react-dom/cjs/react-dom.production.js',
    '^react-dom/client$': '<rootDir>/node_modules/react-dom/cjs/react-dom-client.production.js',
  },
  setupFiles: [...unit.setupFiles, '<rootDir>/ledger/setup.js'],
  testMatch: ['<rootDir>/ledger/**/*.ledger.tsx'],
  transformIgnorePatterns: unit.transformIgnorePatterns.map((pattern) =>
    pattern.replace('/node_modules/(?!(', '/node_modules/(?!(cookie/|'),
  ),
};
