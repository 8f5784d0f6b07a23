import { useSelector } from 'react-redux';
import { BUILD_ENVIRONMENT } from '@/core/config';
import { deviceInfo } from '@/platform/deviceInfo';
import { findCompatibleRelease } from '../rules/releases';
import { getOrvaneReleaseInfo } from '../selectors';

/** The newest release that can replace this build. It may be the same version or an older one. */
export const useCompatibleRelease = () =>
  findCompatibleRelease(useSelector(getOrvaneReleaseInfo), BUILD_ENVIRONMENT, deviceInfo.apiLevel);
