import { useSelector } from 'react-redux';
import { formatOrgDateTime } from '@/core/orgDates';
import { getSelectedOrgDateFormats } from '@/features/missions/selectors/list';
import type { AuthorisationMessage } from '../../types';
import { Card, Entry, Rows } from './Card';

type Props = { messageList: AuthorisationMessage[]; timeZone?: string };

export const AirspaceAuthorisationMessage = ({ messageList, timeZone }: Props) => {
  const formats = useSelector(getSelectedOrgDateFormats);
  return (
    <Card title={messageList.length > 0 ? 'Messages' : 'No Messages'}>
      {messageList.map(({ from, updateTime, message }, index) => (
        <Entry key={`${index} ${updateTime}`} index={index}>
          <Rows
            values={{ Author: from, 'Send Time': formatOrgDateTime(updateTime, formats, timeZone), Message: message }}
          />
        </Entry>
      ))}
    </Card>
  );
};
