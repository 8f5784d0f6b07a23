import { Text } from 'react-native';
import { useSelector } from 'react-redux';
import { IconFA } from '@/components/icons/IconFA';
import { commonFonts } from '@/components/styles/fonts';
import { formatOrgTime } from '@/core/orgDates';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { NothingToShow } from '@/features/airspace/components/outcomes/NothingToShow';
import { ReasonRow, SunTimes } from '@/features/airspace/components/outcomes/ReasonRow';
import { ReasonDetailRows, RuleWindow } from '@/features/airspace/components/outcomes/RuleWindow';
import { getReasonDetails } from '@/features/airspace/rules/card/outcomes';
import { getCheckpointTimeZone } from '@/features/airspace/selectors';
import type { AirspaceCheckResult } from '@/features/airspace/types';
import { getSelectedOrgDateFormats } from '@/features/missions/selectors/list';
import type { ResultReading } from '../../rules/checkResults';
import type { OutcomeDisplay } from './useOutcomeDisplay';

type Props = {
  result: AirspaceCheckResult;
  reading: ResultReading;
  /** The time for which the check was made. */
  plan: [start?: string, end?: string];
  display: OutcomeDisplay;
};

const themeColor = appColors.brandPrimaryDarker;

export const WINDOW_LOOK = {
  themeColor,
  icon: <IconFA name="pen" type="FontAwesome5" size={moderateScale(25)} color={getTextColorOnFill(themeColor)} />,
};

/** The dialogs of the chosen rule: its reasons, its text, and the aerodrome or advisory behind a reason. */
export const RuleWindows = ({ result, reading, plan, display: { openRule, setOpenRule } }: Props) => {
  const dateFormats = useSelector(getSelectedOrgDateFormats);
  const timeZone = useSelector(getCheckpointTimeZone) || undefined;
  if (!openRule) return null;

  const { box, rule, page, behind } = openRule;
  const messages = result.ruleMessages?.[rule.code];
  const change = (changes: Partial<typeof openRule>) => () => setOpenRule({ ...openRule, ...changes });
  const close = () => setOpenRule(undefined);

  if (page === 'rule')
    return (
      <RuleWindow
        {...WINDOW_LOOK}
        header={`Operating Rule ${rule.code}`}
        left={{ text: 'View Details', onPress: change({ page: 'details' }) }}
        onOk={close}
      >
        <Text style={commonFonts.textRegularDp16Black}>{reading.getRuleAWDescription(messages)}</Text>
      </RuleWindow>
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
      <RuleWindow
        {...WINDOW_LOOK}
        header={reading.getRuleOutcome(messages, box)}
        left={{ text: 'View Rule', onPress: change({ page: 'rule' }) }}
        onOk={close}
      >
        {rows.length > 0 ? rows : <NothingToShow />}
      </RuleWindow>
      {behind && (
        <RuleWindow {...WINDOW_LOOK} header={behind.header} onOk={change({ behind: undefined })}>
          <ReasonDetailRows rows={behind.rows} />
        </RuleWindow>
      )}
    </>
  );
};
