import { type ComponentProps, useState } from 'react';
import { Text, View } from 'react-native';
import { Slider } from '../../inputs/Slider';
import { SwitchRow } from '../../inputs/SwitchRow';
import type { Entry } from '../entry';

const Range = (props: Omit<ComponentProps<typeof Slider>, 'onChange'>) => {
  const [value, setValue] = useState(props.value);
  return (
    <View style={{ padding: 16 }}>
      <Slider {...props} value={value} onChange={setValue} />
      <Text>{`${props.label}: ${value}`}</Text>
    </View>
  );
};

const Choice = () => {
  const [value, setValue] = useState(true);
  return (
    <SwitchRow
      label="Night flight"
      before={<Text style={{ flex: 1 }}>Night flight</Text>}
      value={value}
      onPress={() => setValue(!value)}
      style={{ padding: 16 }}
    />
  );
};

export const entry: Entry = {
  name: 'Inputs',
  states: {
    Slider: <Range label="Wind" min={-1} max={10} value={4} />,
    'Slider, in tenths': <Range label="Visibility" min={0} max={1} step={0.1} value={0.3} />,
    'Slider, disabled': <Range label="Risk" min={0} max={5} value={2} disabled />,
    SwitchRow: <Choice />,
  },
};
