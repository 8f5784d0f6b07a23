import { type ComponentProps, useState } from 'react';
import { TextInput } from 'react-native';

/**
 * Keeps its own text while the user types, so that no letter is lost when the parent renders slowly. It starts with
 * `value` and ignores later ones: to show another text, give it another key.
 */
export const BufferedTextInput = ({ value = '', onChangeText, ...props }: ComponentProps<typeof TextInput>) => {
  const [text, setText] = useState(value);
  return (
    <TextInput
      {...props}
      value={text}
      onChangeText={(changed) => {
        onChangeText?.(changed);
        setText(changed);
      }}
    />
  );
};
