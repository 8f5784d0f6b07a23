import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Button } from '@/components/buttons/Button';
import { TouchableOpacity } from '@/components/buttons/presses';
import { IconFA } from '@/components/icons/IconFA';
import { LoadingScreen } from '@/components/panels/LoadingScreen';
import { commonFonts } from '@/components/styles/fonts';
import { logException } from '@/core/logging';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { Camera } from '@/platform/camera';
import type { CameraHandle } from '@/platform/camera/types';
import { deviceInfo } from '@/platform/deviceInfo';
import { orientation } from '@/platform/orientation';
import { namePhoto } from '../rules/names';
import { useCameraAccess } from './useCameraAccess';
import { ZoomablePhoto } from './ZoomablePhoto';

type Props = {
  /**
   * Called after each photo with its path in the cache folder and a name. Called with nulls when the user discards it.
   */
  onPhoto: (uri: string | null, name: string | null) => void;
  onCancel: () => void;
  color: string;
  namePrefix?: string;
  /** The quality of the JPEG, from 0 to 1. */
  quality?: number;
};

/** Takes a photo and shows it, but does not store it. Fills its parent. */
export const CaptureImage = ({ onPhoto, onCancel, color, namePrefix = 'Unsorted', quality }: Props) => {
  const camera = useRef<CameraHandle>(null);
  const { access, onRefused } = useCameraAccess(onCancel);
  const [isReady, setIsReady] = useState(false);
  const [inProcess, setInProcess] = useState(false);
  const [previewUri, setPreviewUri] = useState<string>();
  const [problem, setProblem] = useState<string>();

  const unlock = useEffectEvent(() => orientation.unlock().catch((failure) => logException(failure, 'CaptureImage')));
  useEffect(() => {
    if (deviceInfo.deviceType !== 'Tablet') unlock();
  }, []);

  const fail = (failure: unknown, text: string) => {
    logException(failure, 'Taking a photo by camera');
    setProblem(text);
  };
  const capture = async () => {
    setInProcess(true);
    setProblem(undefined);
    const uri = await camera.current
      ?.takePicture(quality)
      .catch((failure) => fail(failure, 'The photo could not be taken. Check the free storage and try again.'));
    setInProcess(false);
    if (!uri || !camera.current) return;
    setIsReady(false);
    setPreviewUri(uri);
    onPhoto(uri, namePhoto(namePrefix));
  };
  const discard = () => {
    setPreviewUri(undefined);
    onPhoto(null, null);
  };

  const isDisabled = !previewUri && (inProcess || !isReady);
  const fill = previewUri ? appColors.gray3 : color;
  return (
    <View style={styles.frame}>
      {previewUri && <ZoomablePhoto uri={previewUri} resizeMode="cover" />}
      {!previewUri && access === 'granted' && (
        <Camera
          ref={camera}
          onReady={() => setIsReady(true)}
          onFailure={(error, isRefused) => (isRefused ? onRefused() : fail(error, 'The camera could not be started.'))}
        />
      )}
      {!previewUri && access === 'granted' && !isReady && !problem && (
        <View pointerEvents="none" style={styles.starting}>
          <Text style={commonFonts.textRegularDp18White}>Starting the camera...</Text>
        </View>
      )}
      {problem && (
        <Text accessibilityRole="alert" style={styles.problem}>
          {problem}
        </Text>
      )}
      <Button title="Cancel" color={appColors.white} disabled={inProcess} onPress={onCancel} style={styles.cancel} />
      {access && (
        <TouchableOpacity
          accessibilityRole="button"
          accessibilityLabel={previewUri ? 'Discard photo' : 'Capture photo'}
          disabled={isDisabled}
          onPress={previewUri ? discard : capture}
          style={[styles.shutter, { backgroundColor: fill }, isDisabled && styles.disabled]}
        >
          <IconFA
            type="Feather"
            name={previewUri ? 'x' : 'camera'}
            size={moderateScale(32)}
            color={getTextColorOnFill(fill)}
          />
        </TouchableOpacity>
      )}
      {inProcess && <LoadingScreen icon="camera" text="Processing..." statusColor={color} />}
    </View>
  );
};

const EDGE = moderateScale(16);
const SHUTTER = moderateScale(76);

const styles = StyleSheet.create({
  frame: { flex: 1, overflow: 'hidden', backgroundColor: appColors.black },
  starting: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  problem: {
    ...commonFonts.textMediumDp16Black,
    margin: EDGE,
    padding: EDGE,
    borderRadius: moderateScale(10),
    backgroundColor: appColors.white,
    textAlign: 'center',
  },
  cancel: { position: 'absolute', left: EDGE, bottom: EDGE + moderateScale(10), paddingHorizontal: moderateScale(24) },
  shutter: {
    position: 'absolute',
    right: EDGE,
    bottom: EDGE,
    width: SHUTTER,
    height: SHUTTER,
    borderRadius: SHUTTER / 2,
    borderWidth: 3,
    borderColor: appColors.white,
    alignItems: 'center',
    justifyContent: 'center',
  },
  disabled: { opacity: 0.4 },
});
