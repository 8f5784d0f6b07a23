import { StyleSheet, Text, View } from 'react-native';
import { appColors } from '@/core/palette';
import { FlightStatus } from '@/features/airspace/types';
import { AirspaceStatusIcon } from '../../icons/AirspaceStatusIcon';
import { CircularIcon } from '../../icons/CircularIcon';
import { IconBase } from '../../icons/IconBase';
import { IconCheck } from '../../icons/IconCheck';
import { IconCollapsed } from '../../icons/IconCollapsed';
import { IconFA } from '../../icons/IconFA';
import { ProIcon } from '../../icons/ProIcon';
import type { Entry } from '../entry';

const PRO = ['check', 'pencil', 'times', 'search', 'exclamation-triangle', 'circle', 'drone', 'drone-front', 'radar'];
const MORE_PRO = ['camera-cctv', 'house-person-leave', 'signal-stream', 'file-signature', 'photo', 'no such icon'];

const SETS = {
  AntDesign: 'team',
  Entypo: 'attachment',
  EvilIcons: 'location',
  Feather: 'chevron-down',
  FontAwesome5: 'sync-alt',
  FontAwesome6: 'triangle-exclamation',
  FontAwesome6ios: 'xmark',
  Foundation: 'map',
  Ionicons: 'shield-half-outline',
  MaterialCommunityIcons: 'fuel',
  MaterialIcons: 'my-location',
  Octicons: 'alert',
  SimpleLineIcons: 'globe',
  Zocial: 'email',
  other: 'warning',
};

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 16, padding: 12, alignItems: 'center' },
  cell: { alignItems: 'center' },
  text: { fontSize: 11 },
});

export const entry: Entry = {
  name: 'Icons',
  states: {
    'pro set': (
      <View style={styles.row}>
        {[...PRO, ...MORE_PRO].map((name) => (
          <View key={name} style={styles.cell}>
            <IconFA type="FontAwesome" name={name} size={32} />
            <Text style={styles.text}>{name}</Text>
          </View>
        ))}
        <IconFA name="drone-front" color="black" size={32} />
        <ProIcon name="map" look="light" size={32} />
      </View>
    ),
    'one of each set': (
      <View style={styles.row}>
        {Object.entries(SETS).map(([type, name]) => (
          <View key={type} style={styles.cell}>
            <IconFA type={type} name={name} color="black" size={32} />
            <Text style={styles.text}>{type}</Text>
          </View>
        ))}
      </View>
    ),
    'IconBase, IconCollapsed, IconCheck': (
      <View style={styles.row}>
        <IconBase type="camera" />
        <IconCollapsed />
        <IconCollapsed isCollapsed isFulfilled />
        <IconCheck />
        <IconCheck isFulfilled />
        <IconCheck iconLibrary="Entypo" />
      </View>
    ),
    CircularIcon: (
      <View style={styles.row}>
        <CircularIcon name="check" type="FontAwesome6" />
        <CircularIcon name="check" type="FontAwesome6" isFulfilled />
        <CircularIcon name="plus" type="Feather" borderStyle="dashed" borderColor={appColors.black} />
        <CircularIcon text="12" backgroundColor={appColors.brandPrimary} />
      </View>
    ),
    AirspaceStatusIcon: (
      <View style={styles.row}>
        {Object.values(FlightStatus).map((status) => (
          <AirspaceStatusIcon key={status} flightStatus={status} />
        ))}
        <AirspaceStatusIcon airspaceCheckLoading />
      </View>
    ),
  },
};
