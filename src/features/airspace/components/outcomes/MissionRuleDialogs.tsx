import { Text } from 'react-native';
import { useSelector } from 'react-redux';
import { IconFA } from '@/components/icons/IconFA';
import { commonFonts } from '@/components/styles/fonts';
import { formatOrgTime } from '@/core/orgDates';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { getSelectedOrgDateFormats } from '@/features/missions/selectors/list';
import { getReasonDetails } from '../../rules/card/outcomes';
import type { ResultReading } from '../../rules/missionOutcomes';
import { getCheckpointTimeZone } from '../../selectors';
import type { AirspaceCheckResult } from '../../types';
import { NothingToShow } from './NothingToShow';
import { ReasonRow, SunTimes } from './ReasonRow';
import { ReasonDetailRows, RuleDialog } from './RuleDialog';
import type { OpenOutcomes } from './useOpenOutcomes';

type Props = {
  result: AirspaceCheckResult;
  reading: ResultReading;
  /** The time for which the check was made. */
  plan: [start?: string, end?: string];
  openOutcomes: OpenOutcomes;
};

const themeColor = appColors.brandPrimaryDarker;

export const DIALOG_LOOK = {
  themeColor,
  icon: <IconFA name="pen" type="FontAwesome5" size={moderateScale(25)} color={getTextColorOnFill(themeColor)} />,
};

/** The same as `CardRuleDialogs`, for the checks of plans and instant missions. */
export const MissionRuleDialogs = ({ result, reading, plan, openOutcomes: { openRule, setOpenRule } }: Props) => {
  const dateFormats = useSelector(getSelectedOrgDateFormats);
  const timeZone = useSelector(getCheckpointTimeZone) || undefined;
  if (!openRule) return null;

  const { box, rule, page, behind } = openRule;
  const messages = result.ruleMessages?.[rule.code];
  const change = (changes: Partial<typeof openRule>) => () => setOpenRule({ ...openRule, ...changes });
  const close = () => setOpenRule(undefined);

  if (page === 'rule')
    return (
      <RuleDialog
        {...DIALOG_LOOK}
        header={`Operating Rule ${rule.code}`}
        left={{ text: 'View Details', onPress: change({ page: 'details' }) }}
        onOk={close}
      >
        <Text style={commonFonts.textRegularDp16Black}>{reading.getRuleAWDescription(messages)}</Text>
      </RuleDialog>
    );

  const daytime = (
    <SunTimes
      plan={plan}
      day={[result.sunsetAndRise?.civilTwilightStart, result.sunsetAndRise?.civilTwilightEnd]}
      write={(time) => formatOrgTime(time, dateFormats, timeZone)}
    />
  );
  const rows = rule.reasons.map((reasons, index) => {
    const details = getReasonDetails(reasons, result);
    return (
      <ReasonRow
        key={`${index}`}
        number={index + 1}
        reason={reasons[0]}
        color={themeColor}
        daytime={daytime}
        hasChevron={Boolean(details || (reading.marksAdvice && reasons[0] && messages?.adviseMessage))}
        onPress={details && change({ behind: details })}
      />
    );
  });
  return (
    <>
      <RuleDialog
        {...DIALOG_LOOK}
        header={reading.getRuleOutcome(messages, box)}
        left={{ text: 'View Rule', onPress: change({ page: 'rule' }) }}
        onOk={close}
      >
        {rows.length > 0 ? rows : <NothingToShow />}
      </RuleDialog>
      {behind && (
        <RuleDialog {...DIALOG_LOOK} header={behind.header} onOk={change({ behind: undefined })}>
          <ReasonDetailRows rows={behind.rows} />
        </RuleDialog>
      )}
    </>
  );
};
