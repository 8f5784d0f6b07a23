import { useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { FilterButton } from '@/components/buttons/FilterButton';
import { Pressable } from '@/components/buttons/presses';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getUserAuthorities } from '@/features/login/selectors';
import { reduceUserAuthorities, type Segment, selectCards, type Tab } from '../rules/cards';
import { CardItem } from './CardItem';

const TABS: Tab[] = ['Current', 'Expired'];
const SEGMENTS: Segment[] = ['Primary', 'Secondary'];

export const UserAuthorityBody = () => {
  const userAuthorities = useSelector(getUserAuthorities);
  const [openedAt] = useState(Date.now);
  const [tab, setTab] = useState<Tab>('Current');
  const [segment, setSegment] = useState<Segment>('Primary');
  const cards = selectCards(reduceUserAuthorities(userAuthorities), tab, segment, openedAt);

  return (
    <View style={styles.body}>
      <View accessibilityRole="tablist" style={styles.tabs}>
        {TABS.map((name) => (
          <FilterButton
            key={name}
            title={name}
            activated={name === tab}
            statusColor={appColors.brandPrimaryDarker}
            style={styles.tab}
            fontStyle={name === tab ? commonFonts.textBoldDp18Black : commonFonts.textRegularDp16Gray2}
            onPress={() => {
              setTab(name);
              setSegment('Primary');
            }}
          />
        ))}
      </View>
      <View accessibilityRole="radiogroup" style={styles.segments}>
        {SEGMENTS.map((name) => (
          <Pressable
            key={name}
            accessibilityRole="radio"
            aria-checked={name === segment}
            onPress={() => setSegment(name)}
            style={[styles.segment, name === segment && styles.chosen]}
          >
            <Text style={name === segment ? commonFonts.textMediumDp16White : commonFonts.textMediumDp16Black}>
              {name}
            </Text>
          </Pressable>
        ))}
      </View>
      <ScrollView contentContainerStyle={styles.cards}>
        {cards.map((item) => (
          <CardItem key={item.id} item={item} />
        ))}
      </ScrollView>
    </View>
  );
};

const styles = StyleSheet.create({
  body: { flex: 1 },
  tabs: { flexDirection: 'row', height: 52, backgroundColor: appColors.white },
  tab: { flex: 1 },
  segments: {
    flexDirection: 'row',
    alignSelf: 'center',
    margin: moderateScale(10),
    borderRadius: 24,
    overflow: 'hidden',
    backgroundColor: appColors.white,
  },
  segment: {
    minWidth: moderateScale(130),
    height: 48,
    borderRadius: 24,
    alignItems: 'center',
    justifyContent: 'center',
  },
  chosen: { backgroundColor: appColors.brandPrimaryDarker },
  cards: { padding: moderateScale(16), paddingTop: moderateScale(4), gap: moderateScale(12) },
});
