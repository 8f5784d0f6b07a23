// biome-ignore lint/correctness/noUndeclaredDependencies: it comes with jest.
const Runtime = require('jest-runtime').default;

const REGISTRIES = ['_isolatedModuleRegistry', '_isolatedMockRegistry'];

/** Lets several copies of the app live in one test: a module finds those of its own copy, however late it asks. */
module.exports = class extends Runtime {
  isolateModules(load) {
    super.isolateModules(() => {
      for (const name of REGISTRIES) this[name].clear = () => {}; // jest forgets them afterwards
      load();
    });
  }

  _createRequireImplementation(...from) {
    const require = super._createRequireImplementation(...from);
    const own = this.registries;
    if (!own[0]) return require;
    const requireOwn = (name) => {
      const others = this.registries;
      this.registries = own;
      try {
        return require(name);
      } finally {
        this.registries = others;
      }
    };
    return Object.assign(requireOwn, require);
  }

  get registries() {
    return REGISTRIES.map((name) => this[name]);
  }

  set registries(registries) {
    for (const [i, name] of REGISTRIES.entries()) this[name] = registries[i];
  }
};
