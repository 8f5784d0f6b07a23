import { Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { Avatar } from '@/components/avatars/Avatar';
import { AVATAR_TYPE } from '@/core/constants/layout';
import { fullNameOf } from '@/core/general';
import { formatOrgDateTime } from '@/core/orgDates';
import { moderateScale } from '@/core/sizes';
import { getSelectedOrgDateFormats } from '@/features/missions/selectors/list';
import type { Person } from '@/features/planMission/types';
import { shared } from './styles';

type Props = {
  /** Text before the name. */
  lead?: string;
  person?: Person | null;
  time?: string | null;
  /** Shown instead of `time`, which is otherwise written in the organisation's format. */
  timeText?: string;
};

/** A person with picture and name, and the time at which they did something, in the device's time zone. */
export const PersonRow = ({ lead, person, time, timeText }: Props) => {
  const dateFormats = useSelector(getSelectedOrgDateFormats);
  return (
    <View style={shared.row}>
      <Avatar type={AVATAR_TYPE.PROFILE} userId={person?.id ?? -1} size={moderateScale(40)} />
      <View style={shared.rest}>
        <Text style={shared.text}>
          {lead}
          <Text style={shared.bold}>{fullNameOf(person).trim()}</Text>
        </Text>
        {Boolean(time) && <Text style={shared.aside}>{timeText ?? formatOrgDateTime(time, dateFormats)}</Text>}
      </View>
    </View>
  );
};
