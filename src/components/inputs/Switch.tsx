import { Switch as PlatformSwitch, type SwitchProps } from 'react-native';

/** The platform's switch. A browser takes the thumb's colour under another name while the switch is on. */
export const Switch = (props: SwitchProps) => <PlatformSwitch {...props} {...{ activeThumbColor: props.thumbColor }} />;
