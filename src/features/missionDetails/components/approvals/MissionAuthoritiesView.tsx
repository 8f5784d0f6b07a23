import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { Button } from '@/components/buttons';
import { BlankIndications } from '@/components/panels/BlankIndications';
import { appColors } from '@/core/palette';
import { getTextColorOnFill } from '@/core/textColour';
import { viewAuthorityAttachment } from '@/features/attachments/actions';
import { getCurrentMissionAuthorityAttachments } from '@/features/attachments/selectors';
import { findFilesByDescription } from '../../rules/authoritySummaries';
import { getAuthorities } from '../../selectors';
import { CollapsibleItem } from './CollapsibleItem';
import { shared } from './styles';

export const MissionAuthoritiesView = ({ stepThemeColor }: { stepThemeColor: string }) => {
  const dispatch = useDispatch();
  const authorities = useSelector(getAuthorities);
  const attachments = useSelector(getCurrentMissionAuthorityAttachments);
  if (!authorities?.length) return <BlankIndications message="No Authorities in use on the Mission" />;

  const text = [shared.text, { color: getTextColorOnFill(stepThemeColor) }];
  return (
    <View style={shared.stack}>
      {authorities.map(({ id, authorityType: type, identifier, startDate, expiryDate }, index) => (
        <CollapsibleItem
          key={`${index}-${id}`}
          label={`${type?.isPrimary ? 'Primary' : ''} - ${type?.abbreviation || type?.name || ''}`}
          stepThemeColor={stepThemeColor}
        >
          {Boolean(identifier) && type?.hasIdentifier && (
            <Text style={text}>{`${type.identifierLabel} ${identifier}`}</Text>
          )}
          <Text style={text}>{`Start Date: ${startDate ?? ''}`}</Text>
          {type?.hasExpiry && <Text style={text}>{`Expiry: ${expiryDate ?? ''}`}</Text>}
          {findFilesByDescription(attachments, id).map(({ id: fileId, name, path }) => (
            <Button
              key={fileId}
              title={name}
              color={path ? stepThemeColor : appColors.defaultRefreshIconColor}
              onPress={() => fileId !== null && dispatch(viewAuthorityAttachment(fileId))}
              style={styles.file}
            />
          ))}
        </CollapsibleItem>
      ))}
    </View>
  );
};

const styles = StyleSheet.create({ file: { borderWidth: 1, borderColor: appColors.white } });
