import { useState } from 'react';
import { Text, View } from 'react-native';
import { appColors } from '@/core/palette';
import { Button } from '../../buttons';
import { Carousel } from '../../panels/Carousel';
import { CarouselCard } from '../../panels/CarouselCard';
import type { Entry } from '../entry';

const TOPICS = ['Notices', 'Details', 'Crew', 'Documents'];

const Cards = ({ first, cardShare }: { first: number; cardShare?: number }) => {
  const [index, setIndex] = useState(first);
  return (
    <View>
      <Carousel index={index} onIndexChange={setIndex} cardShare={cardShare}>
        {TOPICS.map((topic, i) => (
          <View key={topic} style={{ padding: 8 }}>
            <CarouselCard header={topic}>
              <Text style={{ paddingVertical: 16 }}>{`All about the ${topic.toLowerCase()}.`}</Text>
              <Button title="Next" color={appColors.continueBlue} onPress={() => setIndex((i + 1) % TOPICS.length)} />
            </CarouselCard>
          </View>
        ))}
      </Carousel>
      <Text style={{ textAlign: 'center' }}>{`Card ${index + 1}`}</Text>
    </View>
  );
};

export const entry: Entry = {
  name: 'Carousel',
  states: {
    'with neighbours, from the third card': <Cards first={2} cardShare={0.86} />,
    'one card at a time': <Cards first={0} />,
  },
};
