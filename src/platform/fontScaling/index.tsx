import type { ComponentType } from 'react';
import type { FontScaling } from './types';

type Scaled = ComponentType<{ allowFontScaling?: boolean }>;

// Replaces the components in the package itself: function components have no default properties, and `import` would
// give a copy of the package's exports.
const native: Record<string, Scaled> = require('react-native');

const withoutScaling = (Original: Scaled): Scaled =>
  Object.assign((props: object) => <Original allowFontScaling={false} {...props} />, Original);

export const fontScaling = {
  disable: () => {
    for (const name of ['Text', 'TextInput']) {
      const value = withoutScaling(native[name] as Scaled);
      Object.defineProperty(native, name, { value, configurable: true, enumerable: true });
    }
  },
} satisfies FontScaling;
