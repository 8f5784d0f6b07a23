import { useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { useScrollProgress } from '../../hooks/useScrollProgress';
import { BufferedTextInput } from '../../inputs/BufferedTextInput';
import { CarouselCard } from '../../panels/CarouselCard';
import { CollapsibleSelections } from '../../panels/CollapsibleSelections';
import { ScrollProgressBar } from '../../panels/ScrollProgressBar';
import type { Entry } from '../entry';

const PILOTS = [
  { id: 1, name: 'Ann Example' },
  { id: 2, name: 'Ben Example' },
];
const UNLISTED = [{ id: 'a', name: 'Cara Example' }];

const Picker = () => {
  const [isOpen, setIsOpen] = useState(false);
  const [name, setName] = useState<string>();
  return (
    <CollapsibleSelections
      label={name ?? 'Select Pilot'}
      subtitle="Remote Pilot"
      isSelected={Boolean(name)}
      isCollapsed={!isOpen}
      list={PILOTS}
      unlistedList={UNLISTED}
      currentMissionServiceabilitySignoffList={[{ rpaId: 2, serviceability: 'UNSERVICEABLE' }]}
      onSelect={(id) => setName(PILOTS.find((pilot) => pilot.id === id)?.name)}
      onUnlistedSelect={(_, chosen) => setName(chosen)}
      onToggle={() => setIsOpen(!isOpen)}
    />
  );
};

const Scrolled = () => {
  const { scrolling, progress } = useScrollProgress();
  return (
    <View style={{ height: 200 }}>
      <ScrollView {...scrolling}>
        {Array.from({ length: 30 }, (_, line) => (
          <Text key={String(line)} style={{ padding: 4 }}>{`Line ${line + 1}`}</Text>
        ))}
      </ScrollView>
      <ScrollProgressBar {...progress} />
    </View>
  );
};

export const entry: Entry = {
  name: 'Panels',
  states: {
    CollapsibleSelections: (
      <View style={{ gap: 8, padding: 8 }}>
        <Picker />
        <CollapsibleSelections label="Kestrel" subtitle="Signed off" isSelected isCollapsed isUnserviceable />
        <CollapsibleSelections label="Only to read" isCollapsed viewingMode backgroundColor="white" />
      </View>
    ),
    BufferedTextInput: (
      <BufferedTextInput
        value="abc"
        placeholder="Type a quick Note"
        style={{ margin: 8, padding: 8, borderWidth: 1 }}
      />
    ),
    CarouselCard: (
      <View style={{ padding: 16 }}>
        <CarouselCard header="Notices">
          <Text style={{ paddingVertical: 16 }}>There are no notices.</Text>
        </CarouselCard>
      </View>
    ),
    ScrollProgressBar: <Scrolled />,
  },
};
