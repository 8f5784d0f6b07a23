import { View } from 'react-native';
import { MarkdownText } from '../../texts/MarkdownText';
import type { Entry } from '../entry';

const TEXT = `# Before the flight
Walk round the **whole site** and look for *people*, wires and animals. Read the [rules](https://example.test/rules) where you are in doubt, and ask the chief pilot.

### Take along
- Two batteries
- The landing pad

![A plan of the site that cannot be shown](plan.png)`;

export const entry: Entry = {
  name: 'MarkdownText',
  states: {
    'help text': (
      <View style={{ padding: 16 }}>
        <MarkdownText text={TEXT} />
      </View>
    ),
  },
};
