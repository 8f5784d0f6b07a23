// biome-ignore lint/correctness/noUndeclaredDependencies: it comes with jest.
const Runtime = require('jest-runtime').default;

/**
 * Lets several copies of the app run in one test. `jest.resetModules()` begins the next copy. A module always finds
 * the other modules of its own copy, however late it requires them. This relies on three private names of jest 29: the
 * two registries in which it looks for required modules, and the function that makes each module's `require`.
 */
module.exports = class extends Runtime {
  resetModules() {
    Object.assign(this, { _moduleRegistry: new Map(), _mockRegistry: new Map() });
  }

  _createRequireImplementation(...from) {
    const require = super._createRequireImplementation(...from);
    const { _moduleRegistry, _mockRegistry } = this;
    const requireOwn = (name) => {
      const others = { _moduleRegistry: this._moduleRegistry, _mockRegistry: this._mockRegistry };
      Object.assign(this, { _moduleRegistry, _mockRegistry });
      try {
        return require(name);
      } finally {
        Object.assign(this, others);
      }
    };
    return Object.assign(requireOwn, require);
  }
};
