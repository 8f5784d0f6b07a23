import { Switch as PlatformSwitch, type SwitchProps } from 'react-native';

/** The platform's own. In a browser the colour of the thumb has another name while the switch is on. */
export const Switch = (props: SwitchProps) => <PlatformSwitch {...props} {...{ activeThumbColor: props.thumbColor }} />;
