import { useState } from 'react';
import { IconFA } from '@/components/icons/IconFA';
import { PresetDialog } from '@/components/modals/PresetDialog';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { DEFAULT_FLIGHT_AREA_RADIUS_METRES } from '@/features/map/types';

const PRESETS = [30, 50, 200, 500].map((value) => ({ title: `${value}m`, value }));
const ACCENT = appColors.missionPlanning.activeIconBGColor;

type Props = {
  /** Metres. */
  radius: number;
  /** Called with null if the entry is not a number. */
  onChange: (radius: number | null) => void;
  /** Also called after `onChange`. */
  onClose: () => void;
};

/** Drawn only while it is open. */
export const RadiusModal = ({ radius, onChange, onClose }: Props) => {
  const [localMissionRadius, setRadius] = useState<number | null>(radius);
  return (
    <PresetDialog
      header="Set Flight Radius"
      icon={<IconFA type="FontAwesome6" name="pen" size={moderateScale(26)} color={appColors.white} />}
      presets={PRESETS}
      chosen={localMissionRadius}
      color={ACCENT}
      onChoose={setRadius}
      custom={{
        accessibilityLabel: 'Custom radius in metres',
        placeholder: String(DEFAULT_FLIGHT_AREA_RADIUS_METRES),
        value: localMissionRadius,
        onChange: setRadius,
      }}
      onOk={() => onChange(localMissionRadius)}
      onClose={onClose}
    />
  );
};
