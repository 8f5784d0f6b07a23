import { useSelector } from 'react-redux';
import { BUILD_ENVIRONMENT } from '@/core/config';
import { deviceInfo } from '@/platform/deviceInfo';
import { findCompatibleRelease } from '../rules/releases';
import { getOrvaneReleaseInfo } from '../selectors';

/** The newest release that this build can be replaced with, whether or not it is newer. */
export const useCompatibleRelease = () =>
  findCompatibleRelease(useSelector(getOrvaneReleaseInfo), BUILD_ENVIRONMENT, deviceInfo.apiLevel);
