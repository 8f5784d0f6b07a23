import { useState } from 'react';
import { View } from 'react-native';
import { useSelector } from 'react-redux';
import { getRequestHeaders } from '@/api/headers';
import { getSchematicAttachment, getSchematicAttachmentUrl } from '@/api/maintenance';
import { Logo } from '@/assets/imgs/Logo';
import { useFetchData } from '@/components/hooks/useFetchData';
import { Severity } from '@/core/errors';
import { logMessage } from '@/core/logging';
import { getSelectedOrg } from '@/features/missions/selectors/list';
import { RemoteImage } from '@/platform/remoteImage';
import { SvgPicture } from '@/platform/svgPicture';
import type { SchematicPicture } from '../../rules/schematic';

type Props = SchematicPicture & { size: number };
type PictureProps = Props & { orgId: number };

const LABEL = 'Schematic';

const Drawn = ({ attachmentId, resourceSchematicId, orgId, size }: PictureProps) => {
  const { data: svgData } = useFetchData(
    async () => getSchematicAttachment(attachmentId, resourceSchematicId, orgId, await getRequestHeaders()),
    [],
    { onError: (message) => logMessage(message, Severity.Warning) },
  );
  return svgData ? <SvgPicture svg={svgData} size={size} label={LABEL} /> : null;
};

const Loaded = ({ attachmentId, resourceSchematicId, orgId, size }: PictureProps) => {
  const { data: headers } = useFetchData(() => getRequestHeaders());
  const [hasFailed, setFailed] = useState(false);
  if (hasFailed) return <Logo />;
  if (!headers) return null;
  return (
    <RemoteImage
      uri={getSchematicAttachmentUrl(attachmentId, resourceSchematicId, orgId)}
      headers={{ Authorization: headers.Authorization }}
      resizeMode="contain"
      style={{ width: size, height: size }}
      label={LABEL}
      onError={() => setFailed(true)}
    />
  );
};

/** The server's picture of a schematic, in a square. If it cannot be loaded, no error is shown. */
export const SchematicImage = (props: Props) => {
  const { resourceSchematicId, attachmentId, attachmentType, size } = props;
  const orgId = useSelector(getSelectedOrg);
  const Picture = attachmentType === 'image/png' ? Loaded : Drawn;
  return (
    <View style={{ width: size, height: size }}>
      {typeof orgId === 'number' ? (
        // The key creates a new component for each picture, so that a late reply never shows the wrong one.
        <Picture key={`${orgId} ${resourceSchematicId} ${attachmentId}`} {...props} orgId={orgId} />
      ) : (
        <Logo />
      )}
    </View>
  );
};
