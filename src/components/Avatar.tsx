import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { useSelector } from 'react-redux';
import { getRequestHeaders, type RequestHeaders } from '../api/headers';
import { Logo } from '../assets/imgs/Logo';
import { BASE_URL } from '../core/config';
import { AVATAR_TYPE } from '../core/constants/layout';
import { appColors } from '../core/palette';
import { getMapRenderKey } from '../features/map/selectors/mapStyle';
import { getSelectedOrg } from '../features/missions/selectors/list';
import { RemoteImage } from '../platform/remoteImage';

type Props = {
  size: number;
  /** The organisation's logo; any other type is the photo of the user `userId`. */
  type?: AVATAR_TYPE;
  /** In place of the selected organisation. */
  specificOrgId?: number | string | null;
  userId?: number | string;
  onLoadStart?: () => void;
  /** After an error it may be called twice. */
  onLoadEnd?: () => void;
};

export const Avatar = ({ size, type, specificOrgId, userId, onLoadStart, onLoadEnd }: Props) => {
  const selectedOrg = useSelector(getSelectedOrg);
  const mapRenderKey = useSelector(getMapRenderKey);
  const [hasError, setHasError] = useState(false);
  const [headers, setHeaders] = useState<RequestHeaders>();

  useEffect(() => {
    let isShown = true;
    getRequestHeaders().then((made) => isShown && setHeaders(made));
    return () => {
      isShown = false;
    };
  }, []);

  const org = specificOrgId ?? selectedOrg;
  const isLogo = type === AVATAR_TYPE.ORGANISATION;
  const uri = isLogo
    ? `${BASE_URL}/mobileapi/user/organisations/${org}/logo`
    : `${BASE_URL}/mobileapi/profilePhotos/${userId}?managingOrganisationId=${org}`;

  const circle = { width: size, height: size, borderRadius: size / 2, overflow: 'hidden' } as const;
  if (hasError || typeof org !== 'number' || !headers)
    return (
      <View style={[circle, { backgroundColor: appColors.white }]}>
        <Logo />
      </View>
    );
  return (
    <RemoteImage
      key={`${mapRenderKey}-avatar`}
      uri={uri}
      headers={headers}
      resizeMode="cover"
      style={circle}
      label={isLogo ? 'Organisation logo' : 'Profile photo'}
      onLoadStart={onLoadStart}
      onLoadEnd={onLoadEnd}
      onError={() => {
        setHasError(true);
        onLoadEnd?.();
      }}
    />
  );
};
