import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { useOrgDateFormatting } from '@/components/hooks/useOrgDateFormatting';
import { viewAuthorityAttachment } from '@/features/attachments/actions';
import { getAllAuthorityAttachments } from '@/features/attachments/selectors';
import type { DisplayableMission } from '@/features/missions/types';
import { type AuthoritySummary, summariseAuthorities } from '../../rules/authoritySummaries';
import { LabelledValue } from '../approvals/LabelledValue';
import { shared } from '../approvals/styles';
import { AuthorityFileRow } from './AuthorityFileRow';

const AuthorityCard = ({ authority }: { authority: AuthoritySummary }) => {
  const dispatch = useDispatch();
  const { formatDate } = useOrgDateFormatting();
  const { name, isPrimary, identifierName, startDate, expiryDate, files } = authority;
  const withoutExpiry = startDate ? 'PERM' : '';
  return (
    <View style={shared.box}>
      <Text accessibilityRole="header" style={shared.heading}>
        {name}
      </Text>
      <Text style={[shared.aside, styles.kind]}>{isPrimary ? 'Primary Authority' : 'Additional Authority'}</Text>
      <LabelledValue label="Identifier:" value={identifierName || 'N/A'} />
      <LabelledValue label="Start Date:" value={startDate ? formatDate(startDate) : ''} />
      <LabelledValue label="Expiry Date:" value={expiryDate ? formatDate(expiryDate) : withoutExpiry} />
      {files.map((file) => (
        <AuthorityFileRow
          key={file.id}
          file={file}
          onPress={() => file.id !== null && dispatch(viewAuthorityAttachment(file.id))}
        />
      ))}
    </View>
  );
};

export const AuthorityListView = ({ mission }: { mission: DisplayableMission }) => {
  const authorities = summariseAuthorities(mission, useSelector(getAllAuthorityAttachments));
  return (
    <View style={shared.stack}>
      {authorities.map((authority, index) => (
        <AuthorityCard key={index} authority={authority} />
      ))}
    </View>
  );
};

const styles = StyleSheet.create({ kind: { fontStyle: 'italic' } });
