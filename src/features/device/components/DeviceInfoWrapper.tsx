import { type ReactNode, useEffect, useEffectEvent, useLayoutEffect } from 'react';
import { useWindowDimensions } from 'react-native';
import { useDispatch } from 'react-redux';
import { useForeground } from '@/components/hooks/useForeground';
import { logException } from '@/core/logging';
import { deviceInfo } from '@/platform/deviceInfo';
import {
  enableLocationServices,
  updateDeviceDimensions,
  updateDeviceOrientation,
  updateIsCameraPresent,
  updateOrientation,
} from '../actions';
import { requestCameraPermissionIOS } from '../service/cameraPermissions';
import { checkLocationPermissions } from '../service/locationPermissions';

const findCamera = () =>
  deviceInfo.os === 'ios' ? requestCameraPermissionIOS() : deviceInfo.hasCamera().catch(() => false);

/** Keeps the store up to date about the camera, the screen's size and orientation, and the location permission. */
export const DeviceInfoWrapper = ({ children }: { children: ReactNode }) => {
  const dispatch = useDispatch();
  const { width, height } = useWindowDimensions();

  useLayoutEffect(() => {
    findCamera().then((isPresent) => dispatch(updateIsCameraPresent(isPresent)));
  }, [dispatch]);

  useLayoutEffect(() => {
    const orientation = width >= height ? 'LANDSCAPE-LEFT' : 'PORTRAIT';
    const size = { width, height };
    dispatch(updateDeviceOrientation(orientation));
    dispatch(updateOrientation(orientation));
    dispatch(updateDeviceDimensions({ window: size, screen: size }));
  }, [dispatch, width, height]);

  // The user may have changed the permission in the system's settings.
  const checkLocation = () => {
    checkLocationPermissions()
      .then((granted) => dispatch(enableLocationServices(granted)))
      .catch((failure) => logException(failure, 'DeviceInfoWrapper'));
  };
  const checkAtStart = useEffectEvent(checkLocation);
  useEffect(() => {
    checkAtStart();
  }, []);
  useForeground(checkLocation);

  return children;
};
