import { type ReactNode, use } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { Craft } from '@/assets/imgs/Craft';
import { Avatar } from '@/components/avatars/Avatar';
import { TouchableOpacity } from '@/components/buttons/presses';
import { useWindow } from '@/components/hooks/useWindow';
import { IconFA } from '@/components/icons/IconFA';
import { MixpanelContext } from '@/components/MixpanelProvider';
import { commonFonts } from '@/components/styles/fonts';
import { genericEventLogging } from '@/core/analytics';
import * as events from '@/core/constants/analyticsEvents';
import { AVATAR_TYPE } from '@/core/constants/layout';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { getStoredSortieFlightLogs } from '@/features/flightLogs/selectors';
import { getAuthUser } from '@/features/login/selectors';
import { PropulsionSystem } from '@/features/maintenance/types';
import type { Sortie } from '@/features/missions/types';
import { CategoryListType } from '@/features/missionWorkflow/rules/constants';
import { GROUP_PICTURES } from '@/features/sortie/components/equipment/groupPictures';
import { sortEquipmentsByCategory } from '@/features/sortie/rules/equipmentGroups';
import { formatFlightTitle } from '@/features/sortie/rules/formatters';
import { getFlightResources } from '@/features/sortie/selectors/resources';
import { navToAmendFlightRecordsScreen } from '../actions';
import { FLIGHT_NOTE } from '../rules/amendment';
import { getRecordLabels } from '../rules/recordLabels';
import { CardButton, RecordCard } from './RecordCard';

const BLUE = appColors.brandPrimaryDarker;
const ON_BLUE = getTextColorOnFill(BLUE);
const DISC = moderateScale(40);
const PICTURE = moderateScale(25);

const Pill = ({ text, fill }: { text: string; fill: string }) => (
  <View style={[styles.pill, { backgroundColor: fill }]}>
    <Text style={[commonFonts.textMediumDp12Black, { color: getTextColorOnFill(fill) }]}>{text}</Text>
  </View>
);

type TileProps = {
  /** The name of the field, for screen readers. */
  subject: string;
  label?: string;
  more?: number;
  isEmpty?: boolean;
  onPress: () => void;
  children: ReactNode;
};

const Tile = ({ subject, label = '', more = 0, isEmpty, onPress, children }: TileProps) => (
  <TouchableOpacity
    accessibilityRole="button"
    accessibilityLabel={label && !isEmpty ? `${subject}: ${label}${more > 0 ? ` and ${more} more` : ''}` : subject}
    onPress={onPress}
    style={[styles.tile, isEmpty && styles.empty]}
  >
    <View style={[styles.disc, isEmpty && styles.emptyDisc]}>{children}</View>
    <Text numberOfLines={3} style={styles.label}>
      {label}
    </Text>
    {more > 0 && <Pill text={`+ ${more} More`} fill={BLUE} />}
  </TouchableOpacity>
);

const PowerIcon = ({ propulsion }: { propulsion: PropulsionSystem }) =>
  propulsion === PropulsionSystem.ELECTRIC ? (
    <View style={styles.upright}>
      <IconFA type="FontAwesome5" name="battery-full" size={moderateScale(20)} color={ON_BLUE} />
    </View>
  ) : (
    <IconFA
      type="MaterialCommunityIcons"
      name={propulsion === PropulsionSystem.FUEL ? 'fuel' : 'battery-unknown'}
      size={moderateScale(30)}
      color={ON_BLUE}
    />
  );

/** A summary of one flight. A tap on a field opens the screen that corrects it. */
export const FlightRecord = ({ flight }: { flight: Sortie }) => {
  const dispatch = useDispatch();
  const { mixpanel } = use(MixpanelContext);
  const { isLandscape } = useWindow();
  const userId = useSelector(getAuthUser)?.id;
  const resources = useSelector(getFlightResources);
  const logCount = useSelector(getStoredSortieFlightLogs).filter(
    ({ sortieId }) => sortieId && (sortieId === flight.id || sortieId === flight.unsavedId),
  ).length;
  const labels = getRecordLabels(resources, flight);

  const amend = (name?: string, event?: string) => () => {
    dispatch(navToAmendFlightRecordsScreen(flight, name));
    if (event) genericEventLogging(mixpanel, event, { userId });
  };

  const badge = logCount > 0 && (
    <Pill
      text={logCount > 1 ? 'Flight Logs' : 'Flight Log'}
      fill={appColors.documentation.unselectedControlIconColor}
    />
  );
  const halves = [styles.parts, isLandscape && styles.row];
  const half = isLandscape && styles.half;

  return (
    <RecordCard title={formatFlightTitle(flight)} color={BLUE} badge={badge}>
      <View style={styles.row}>
        <Text style={styles.time}>{`Start ${labels.start}`}</Text>
        <Text style={styles.time}>{`Duration ${labels.duration}`}</Text>
      </View>
      <View style={halves}>
        <View style={[styles.row, half]}>
          <Tile subject="Pilot" label={labels.pilot} onPress={amend('Pilot', events.FLIGHT_RECORDS_PILOT_ICON)}>
            {flight.unlistedPilotId || !flight.pilotId ? (
              <IconFA type="FontAwesome6" name="question" color={ON_BLUE} />
            ) : (
              <Avatar type={AVATAR_TYPE.PROFILE} userId={flight.pilotId} size={DISC} />
            )}
          </Tile>
          <Tile subject="RPA" label={labels.rpa} onPress={amend('Rpa', events.FLIGHT_RECORDS_RPA_ICON)}>
            <Craft color={ON_BLUE} />
          </Tile>
          <Tile
            subject={labels.propulsion === PropulsionSystem.FUEL ? 'Fuel' : 'Battery Set'}
            label={labels.batterySet}
            onPress={amend('BatterySets', events.FLIGHT_RECORDS_BATTERY_SETS_ICON)}
          >
            <PowerIcon propulsion={labels.propulsion} />
          </Tile>
        </View>
        <View style={[styles.row, half]}>
          {CategoryListType.map((group) => {
            const [first, ...others] = sortEquipmentsByCategory(resources, flight, group);
            const Picture = GROUP_PICTURES[group];
            return (
              <Tile
                key={group}
                subject={group}
                label={first?.name ?? (group === 'Payload Operations' ? 'Payload Operation' : group)}
                more={others.length}
                isEmpty={!first}
                onPress={amend('Equipment', events.FLIGHT_RECORDS_EQUIPMENTS_ICON)}
              >
                <Picture width={PICTURE} height={PICTURE} />
              </Tile>
            );
          })}
        </View>
      </View>
      <View style={halves}>
        <View style={half}>
          {flight.notes ? (
            <Text style={styles.note}>{flight.notes}</Text>
          ) : (
            <CardButton name="Add a Flight Note" onPress={amend(FLIGHT_NOTE)} />
          )}
        </View>
        <View style={half}>
          <CardButton name="Amend this Flight Record" type="FontAwesome" icon="pencil" onPress={amend()} />
        </View>
      </View>
    </RecordCard>
  );
};

const styles = StyleSheet.create({
  row: { flexDirection: 'row' },
  parts: { gap: moderateScale(12) },
  half: { flex: 1 },
  time: { ...commonFonts.textMediumDp14Black, flex: 1, textAlign: 'center' },
  tile: { flex: 1, alignItems: 'center', gap: moderateScale(4), padding: moderateScale(4) },
  empty: { opacity: 0.5 },
  disc: {
    width: DISC,
    height: DISC,
    borderRadius: DISC / 2,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    backgroundColor: BLUE,
  },
  emptyDisc: { backgroundColor: appColors.unfinished },
  upright: { transform: [{ rotate: '270deg' }] },
  label: { ...commonFonts.textRegularDp14Black, maxWidth: '100%', textAlign: 'center' },
  pill: { paddingVertical: moderateScale(3), paddingHorizontal: moderateScale(8), borderRadius: moderateScale(12) },
  note: { ...commonFonts.textRegularDp14Black, minHeight: moderateScale(60), padding: moderateScale(6) },
});
