import { Text, View } from 'react-native';
import { appColors } from '@/core/palette';
import {
  BaseButton,
  Button,
  FilterButton,
  FlightRecordsButton,
  FooterButtons,
  IconButton,
  ItemButton,
  ItemButtonWithIcon,
} from '../../buttons';
import { ArrowButton } from '../../buttons/ArrowButton';
import { BaseSwipeButton } from '../../buttons/BaseSwipeButton';
import { ToggleButton } from '../../buttons/ToggleButton';
import type { Entry } from '../entry';

const { rtfColor, cancelRed, continueBlue, exclamationYellow, missionPlanning, temporaryBackgroundColor } = appColors;
const LONG = 'Pre-flight checklist for operations over water and near other people';

const row = { flexDirection: 'row', gap: 12, padding: 8, alignItems: 'center' } as const;
const tab = { flex: 1, height: 48 };

export const entry: Entry = {
  name: 'Buttons',
  states: {
    Button: (
      <View style={{ gap: 8, padding: 8 }}>
        <Button title="Ready to fly" color={rtfColor} titleStyle={{ color: 'red' }} />
        <Button title="Own colour on white" color="white" titleStyle={{ color: continueBlue }} />
        <Button title="Disabled" color={cancelRed} disabled />
        <Button title="As high as its title" style={{ backgroundColor: continueBlue }} autoHeight />
        <Button title="With an icon" color={exclamationYellow}>
          <Text style={{ padding: 12 }}>+</Text>
        </Button>
      </View>
    ),
    ToggleButton: (
      <View style={row}>
        <ToggleButton title="Hard Landing" isOn onPress={() => {}} />
        <ToggleButton title="Motor Issue" isOn={false} onPress={() => {}} />
      </View>
    ),
    IconButton: (
      <View style={row}>
        <IconButton name="plus" />
        <IconButton name="trash" backgroundColor={cancelRed} />
        <IconButton name="pen" iconSize={15} backgroundColor={exclamationYellow} />
        <IconButton name="xmark" backgroundColor="transparent" />
        <IconButton name="check" disabled />
      </View>
    ),
    FilterButton: (
      <View style={{ flexDirection: 'row' }}>
        <View style={tab}>
          <FilterButton title="Upcoming" activated statusColor={continueBlue} />
        </View>
        <View style={tab}>
          <FilterButton title="Completed" />
        </View>
        <View style={tab}>
          <FilterButton title="Drafts" fontStyle={{ color: 'black' }} />
        </View>
      </View>
    ),
    ItemButton: (
      <View style={{ gap: 12, padding: 8 }}>
        <ItemButton name="Site survey" subtitle="Not yet filled" backgroundColor="#C4C4C4" />
        <ItemButton name={LONG} subtitle="Completed by Ann Example" completed backgroundColor={rtfColor} />
        <ItemButton name={LONG} disableScrollingLabel backgroundColor={rtfColor} viewingMode />
        <ItemButton name="Crew briefing" isOptional backgroundColor="#C4C4C4" />
        <ItemButton name="Loading" isLoading backgroundColor={continueBlue} />
        <ItemButton name="Disabled" disabled backgroundColor={continueBlue} />
        <ItemButton name="Disabled, in full colour" disabled fullOpacity backgroundColor={continueBlue} />
        <ItemButtonWithIcon
          labelComponent={<Text>Own label (3)</Text>}
          subtitle="Subtitle"
          backgroundColor={rtfColor}
        />
      </View>
    ),
    FlightRecordsButton: (
      <View style={{ gap: 8, padding: 8 }}>
        <FlightRecordsButton title="Flight #1" subtitle="Duration 12:40" flightLogCount={0} />
        <FlightRecordsButton title="Flight #2" subtitle="Duration 01:02:40" flightLogCount={1} />
        <FlightRecordsButton title="Flight #3" subtitle="Duration 12:40" flightLogCount={3} />
        <FlightRecordsButton title="Flight #4" flightLogCount={3} isManuallyAdded />
      </View>
    ),
    BaseButton: (
      <View style={{ gap: 8, padding: 8 }}>
        <BaseButton name="No colours given" />
        <BaseButton name="Fulfilled" fulfilled />
        <BaseButton name="With a border" subTitle="And a second line" boarder iconBoarder icon="map" />
        <BaseButton name="Icon at the right" iconOnRight icon="trash" iconBackgroundColor={cancelRed} />
        <BaseButton name="Disabled" disabled icon="plane" />
      </View>
    ),
    FooterButtons: (
      <View style={{ backgroundColor: temporaryBackgroundColor.amandFlightRecordView }}>
        <FooterButtons />
        <FooterButtons leftButtonText="Back" rightButtonText="Done" rightButtonDisabled />
      </View>
    ),
    BaseSwipeButton: (
      <View style={{ margin: 8, backgroundColor: rtfColor }}>
        <BaseSwipeButton
          title="Slide to confirm"
          fill={rtfColor}
          thumbIconBackgroundColor={appColors.sliderKnobGreen}
          onSwipeSuccess={() => {}}
        />
      </View>
    ),
    ArrowButton: (
      <View style={{ gap: 8, padding: 8, backgroundColor: 'white' }}>
        <ArrowButton
          label="Select RPA"
          subLabel="Required"
          required
          name="drone-front"
          type="FontAwesome"
          borderStyle="dashed"
        />
        <ArrowButton
          label="Kestrel"
          subLabel="RPA"
          isFulfilled
          fulfilledInfo="+2"
          name="drone-front"
          type="FontAwesome"
          fulfilledBackgroundColor={missionPlanning.activeIconBGColor}
        />
        <ArrowButton
          label="Airspace"
          subLabel="Optional"
          optionalSubtitle="Checked at 12:40"
          customOptionalSubtitle="Checking again"
          customOptionalSubtitleLoading
          name="plus"
        />
        <ArrowButton label="One line" subLabelReserved={false} name="plus" />
        <ArrowButton label="Disabled" disabled name="plus" />
      </View>
    ),
  },
};
