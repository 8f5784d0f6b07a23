import type { ReactElement, ReactNode } from 'react';
import { use } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { TouchableOpacity } from '@/components/buttons/presses';
import { MixpanelContext } from '@/components/MixpanelProvider';
import { BlankIndications } from '@/components/panels/BlankIndications';
import { commonFonts } from '@/components/styles/fonts';
import { genericEventLogging } from '@/core/analytics';
import { ORGANISATION_CHECK_REDIRECTION } from '@/core/constants/analyticsEvents';
import { openLink } from '@/core/links';
import { moderateScale } from '@/core/sizes';
import { getSelectedOrgOwner } from '@/features/missions/selectors/list';
import { config } from '@/platform/config';
import { PullToRefresh } from '@/platform/pullToRefresh';
import type { getListObstacle } from '../../selectors/body';
import { getDummyMissionRows, getRunningRows } from '../../selectors/rows';
import type { ListRow } from '../../types';
import { OrganisationWarningCard } from './OrganisationWarningCard';
import { SectionDivider } from './SectionDivider';

const SetupInstructions = () => {
  const { mixpanel } = use(MixpanelContext);
  const openWebApp = () => {
    genericEventLogging(mixpanel, ORGANISATION_CHECK_REDIRECTION, { action: 'complete_platform_setup_redirecting' });
    openLink(config.WEB_APP_URL, 'Opening the web application');
  };
  return (
    <View style={styles.instructions}>
      <Text style={commonFonts.textRegularDp14Black}>
        To complete the setup of your Aerowynd account for real operations you will need to log in at
      </Text>
      <TouchableOpacity accessibilityRole="link" onPress={openWebApp} style={styles.link}>
        <Text style={styles.address}>{config.WEB_APP_URL}</Text>
      </TouchableOpacity>
      <Text style={commonFonts.textBoldDp14Black}>Best viewed on a desktop or large tablet device.</Text>
    </View>
  );
};

type Obstacle = NonNullable<ReturnType<typeof getListObstacle>>;

type Props = {
  obstacle: Obstacle;
  renderRow: (row: { item: ListRow }) => ReactElement;
  onRefresh: () => void;
  /** Shown above the warning. */
  children: ReactNode;
};

/** Explains why there is no mission list. Missions in progress and dummy missions can still be opened. */
export const ListObstacle = ({ obstacle, renderRow, onRefresh, children }: Props) => {
  const isOwner = useSelector(getSelectedOrgOwner);
  const running = useSelector(getRunningRows);
  const dummies = useSelector(getDummyMissionRows);
  const hasPermission = obstacle !== 'noPermission';

  const renderCard = () => {
    if (!hasPermission)
      return (
        <OrganisationWarningCard
          title="No Mission Permissions"
          message="You do not have permissions to view missions in this organisation. If you think this is an error, please contact your organisation owner or administrator."
        />
      );
    if (obstacle === 'notSetUp' && isOwner)
      return <OrganisationWarningCard title="Platform Setup Required" message={<SetupInstructions />} />;
    return (
      <OrganisationWarningCard
        title="Organisation is Not Setup"
        message="Please contact the organisation admin to complete the setup of this organisation (RPA and Workflows) for real operations using the Tamsell."
      />
    );
  };

  return (
    <ScrollView refreshControl={<PullToRefresh onRefresh={onRefresh} />} contentContainerStyle={styles.content}>
      {children}
      {renderCard()}
      {hasPermission && running.length > 0 && <SectionDivider name="IN PROGRESS" />}
      {hasPermission && running.map((item) => <View key={item.missionId}>{renderRow({ item })}</View>)}
      {hasPermission && dummies.length > 0 && <SectionDivider name="Dummy Missions" />}
      {hasPermission && dummies.map((item) => <View key={item.missionId}>{renderRow({ item })}</View>)}
      {hasPermission && dummies.length === 0 && <BlankIndications style={styles.blank} />}
    </ScrollView>
  );
};

const styles = StyleSheet.create({
  content: { flexGrow: 1, paddingBottom: 80 },
  instructions: { gap: moderateScale(4) },
  link: { minHeight: 44, justifyContent: 'center' },
  address: { ...commonFonts.textBoldDp12Black, fontStyle: 'italic', textDecorationLine: 'underline' },
  blank: { marginTop: moderateScale(40), transform: [{ scale: 1.2 }] },
});
