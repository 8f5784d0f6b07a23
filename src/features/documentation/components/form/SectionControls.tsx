import { memo } from 'react';
import { View } from 'react-native';
import { controlsOf, existsAndHasValue, isControlVisible } from '../../rules/controls';
import type { FormControl, FormSection } from '../../types';
import { CONTROLS } from '../controls';
import { styles } from './styles';
import type { FormView } from './types';

type ControlAtProps = Pick<FormView, 'send' | 'inputs' | 'onUnclearChange' | 'viewingMode' | 'stepThemeColor'> & {
  control: FormControl;
  section: FormSection;
  entry: number;
  value: string | undefined;
  isAcknowledgeVisible: boolean;
};

/**
 * Memoised by hand, because the compiler does not do that for the items of a list. While the user types, only `value`
 * changes.
 */
const ControlAt = memo(({ section, entry, send, inputs, ...props }: ControlAtProps) => {
  const controlId = props.control.id;
  const Control = CONTROLS[props.control.type];
  const focusNext = () => {
    if (section.controls.some(({ id }) => id === controlId + 1)) inputs.get(`${controlId + 1}:${entry}`)?.focus();
  };
  if (!Control) return null;
  return (
    <Control
      {...props}
      inputRef={(input) => {
        inputs.set(`${controlId}:${entry}`, input);
      }}
      onChangeText={(value) => send({ type: 'answer', controlId, entry, value })}
      onAcknowledge={() => send({ type: 'acknowledge', controlId })}
      onSubmitEditing={focusNext}
    />
  );
});

type Props = { view: FormView; section: FormSection; entry: number };

/** The visible controls in one repetition of a section. */
export const SectionControls = ({ view: { form, isAcknowledgementForm, ...shared }, section, entry }: Props) => {
  const { values, acknowledgeResponses } = form;
  // In a repeating section, the user acknowledges each repetition as a whole.
  const asksForEach = isAcknowledgementForm && !section.repeatingGroup;
  return (
    <View style={styles.controls}>
      {controlsOf([section])
        .filter((control) => isControlVisible(control, entry, values, form.sections))
        .map((control) => (
          <ControlAt
            key={control.id}
            {...shared}
            control={control}
            section={section}
            entry={entry}
            value={values[control.id]?.[entry]}
            isAcknowledgeVisible={
              asksForEach && !acknowledgeResponses[control.id] && existsAndHasValue(control.id, entry, values)
            }
          />
        ))}
    </View>
  );
};
