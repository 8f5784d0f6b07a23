import { useEffect, useEffectEvent, useState } from 'react';
import { View } from 'react-native';
import { useSelector } from 'react-redux';
import { getRequestHeaders, type RequestHeaders } from '@/api/headers';
import { Logo } from '@/assets/imgs/Logo';
import { BASE_URL } from '@/core/config';
import { AVATAR_TYPE } from '@/core/constants/layout';
import { API_REQUEST_TIMEOUT } from '@/core/constants/requests';
import { appColors } from '@/core/palette';
import { getMapRenderKey } from '@/features/map/selectors/mapStyle';
import { getSelectedOrg } from '@/features/missions/selectors/list';
import { RemoteImage } from '@/platform/remoteImage';

type PictureProps = {
  uri: string;
  label: string;
  size: number;
  onLoadStart?: () => void;
  /** After an error it may be called twice. */
  onLoadEnd?: () => void;
};

type Props = Omit<PictureProps, 'uri' | 'label'> & {
  /** The organisation's logo; any other type is the photo of the user `userId`. */
  type?: AVATAR_TYPE;
  /** The organisation to use instead of the selected one. */
  specificOrgId?: number | string | null;
  userId?: number | string;
};

const circle = (size: number) => ({ width: size, height: size, borderRadius: size / 2, overflow: 'hidden' }) as const;

const OwnLogo = ({ size }: { size: number }) => (
  <View style={[circle(size), { backgroundColor: appColors.white }]}>
    <Logo />
  </View>
);

const Picture = ({ uri, label, size, onLoadStart, onLoadEnd }: PictureProps) => {
  const mapRenderKey = useSelector(getMapRenderKey);
  const [hasError, setHasError] = useState(false);
  const [isLoading, setLoading] = useState(false);
  const [headers, setHeaders] = useState<RequestHeaders>();

  const end = () => {
    setLoading(false);
    onLoadEnd?.();
  };
  const fail = () => {
    setHasError(true);
    end();
  };
  const onGone = useEffectEvent(() => onLoadEnd?.());
  const onLate = useEffectEvent(fail);

  useEffect(() => {
    let isShown = true;
    getRequestHeaders().then((made) => isShown && setHeaders(made));
    return () => {
      isShown = false;
      onGone();
    };
  }, []);
  useEffect(() => {
    if (!isLoading) return;
    const timer = setTimeout(() => onLate(), API_REQUEST_TIMEOUT);
    return () => clearTimeout(timer);
  }, [isLoading]);

  if (hasError || !headers) return <OwnLogo size={size} />;
  return (
    <RemoteImage
      key={`${mapRenderKey}-avatar`}
      uri={uri}
      headers={headers}
      resizeMode="cover"
      style={circle(size)}
      label={label}
      onLoadStart={() => {
        setLoading(true);
        onLoadStart?.();
      }}
      onLoadEnd={end}
      onError={fail}
    />
  );
};

export const Avatar = ({ type, specificOrgId, userId, ...picture }: Props) => {
  const selectedOrg = useSelector(getSelectedOrg);
  const org = specificOrgId ?? selectedOrg;
  if (typeof org !== 'number') return <OwnLogo size={picture.size} />;
  const [path, label] =
    type === AVATAR_TYPE.ORGANISATION
      ? [`user/organisations/${org}/logo`, 'Organisation logo']
      : [`profilePhotos/${userId}?managingOrganisationId=${org}`, 'Profile photo'];
  // The key starts each picture afresh, with current tokens and without the error of the one before.
  return <Picture key={path} uri={`${BASE_URL}/mobileapi/${path}`} label={label} {...picture} />;
};
