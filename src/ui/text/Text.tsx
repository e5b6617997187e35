import type { Ref } from 'react';
import {
  Platform,
  Text as PlatformText,
  TextInput as PlatformTextInput,
  type TextInputProps as PlatformTextInputProps,
  type TextProps as PlatformTextProps,
  StyleSheet,
} from 'react-native';
import { scaledTextStyle } from './fontScale';

export type TextHandle = PlatformText;
export type TextInputHandle = PlatformTextInput;
export type TextProps = PlatformTextProps & { ref?: Ref<TextHandle> };
export type TextInputProps = PlatformTextInputProps & { ref?: Ref<TextInputHandle> };

/** Every text on screen is drawn by these two, so that the text size chosen by the user reaches all of them. */
export function Text(props: TextProps) {
  return <PlatformText {...props} style={scaledTextStyle(props.style)} />;
}

/** For pictures that are handed on: the text size that the user chose is nobody else's. */
export const PictureText = (props: TextProps) => <PlatformText allowFontScaling={false} {...props} />;

export function TextInput(props: TextInputProps) {
  const browserStyle = inBrowser && [inBrowser.input, props.multiline && inBrowser.area];
  return (
    <PlatformTextInput
      {...props}
      {...browserHint(props)}
      style={[browserStyle, scaledTextStyle(props.style)]}
    />
  );
}

/** What browsers call otherwise than phones. */
const BROWSER_HINTS = new Map<unknown, string>([
  ['birthdate-full', 'bday'],
  ['sms-otp', 'one-time-code'],
  ['postal-address-region', 'address-level1'],
  ['postal-address-locality', 'address-level2'],
]);

function browserHint({ autoComplete }: TextInputProps): object | undefined {
  const hint = inBrowser && BROWSER_HINTS.get(autoComplete);
  return hint ? { autoComplete: hint } : undefined;
}

const AREA: object = {
  // Phones do it by themselves: a field for several lines grows with its text.
  fieldSizing: 'content',
  // With blanks that hang over the end of a line, Chromium takes 300 ms to lay out 40,000 letters of mixed scripts;
  // so it takes 25.
  whiteSpace: 'break-spaces',
};

// The caret shows where one types; the browser's frame would lie inside the field's own.
const inBrowser =
  Platform.OS === 'web' &&
  StyleSheet.create({ input: { outlineStyle: 'solid', outlineWidth: 0 }, area: AREA });
