import type { Ref } from 'react';
import {
  Platform,
  Text as PlatformText,
  TextInput as PlatformTextInput,
  type TextInputProps as PlatformTextInputProps,
  type TextProps as PlatformTextProps,
  StyleSheet,
} from 'react-native';
import { pressableByKeyboard } from '@/platform/screen/pressableByKeyboard';
import { useHiddenScreenshot } from '@/platform/system/privacy';
import { scaledTextStyle } from '@/ui/theme/fontScale';
import { useFullNotice } from './useFullNotice';

export type TextHandle = PlatformText;
export type TextInputHandle = PlatformTextInput;
export type TextProps = PlatformTextProps & { ref?: Ref<TextHandle> };
export type TextInputProps = PlatformTextInputProps & { ref?: Ref<TextInputHandle> };

/** Every text on screen is drawn by these two, so that the text size chosen by the user reaches all of them. */
export function Text(props: TextProps) {
  const style = scaledTextStyle(props.style);
  return (
    <PlatformText
      {...(props.onPress && pressableByKeyboard)}
      {...props}
      style={props.numberOfLines === 1 ? [styles.line, style] : style}
    />
  );
}

/** For pictures that are handed on: the text size that the user chose is nobody else's. */
export const PictureText = (props: TextProps) => <PlatformText allowFontScaling={false} {...props} />;

export function TextInput(props: TextInputProps) {
  const browserStyle = inBrowser && [inBrowser.input, props.multiline && inBrowser.area];
  const tellWhenFull = useFullNotice(props.maxLength);
  // Only fields for secrets say it: this one shows its letters just now.
  useHiddenScreenshot(props.secureTextEntry === false);
  return (
    <PlatformTextInput
      {...props}
      {...forBrowser(props)}
      onChangeText={(text) => {
        tellWhenFull(text);
        props.onChangeText?.(text);
      }}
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

/** Enter puts the keyboard of a phone away from what was found; at a desk one goes on typing. */
const isSearchAtDesk = ({ returnKeyType }: TextInputProps) =>
  returnKeyType === 'search' && !matchMedia('(pointer: coarse)').matches;

/**
 * Browsers fill the user's password for this site into every field for secrets, though it says "off": in the form of
 * another site it would go there. A new password is none that they know.
 */
const isForOthers = ({ secureTextEntry, autoComplete }: TextInputProps) =>
  secureTextEntry !== undefined && autoComplete === 'off';

function forBrowser(props: TextInputProps): object | undefined {
  if (!inBrowser) return undefined;
  const hint = isForOthers(props) ? 'new-password' : BROWSER_HINTS.get(props.autoComplete);
  const staysFocused = props.submitBehavior === 'submit' || isSearchAtDesk(props);
  return {
    ...(hint && { autoComplete: hint }),
    // The older name is all that the browser's toolkit knows. Without it, a field that stays loses the focus.
    ...(staysFocused && { blurOnSubmit: false }),
  };
}

// Names and titles in Arabic, too, begin beside the picture or icon that they belong to.
const styles = StyleSheet.create({ line: { textAlign: 'left' } });

const AREA: object = {
  // Phones do it by themselves: a field for several lines grows with its text.
  fieldSizing: 'content',
};

// The caret shows where one types; the browser's frame would lie inside the field's own.
const inBrowser =
  Platform.OS === 'web' &&
  StyleSheet.create({ input: { outlineStyle: 'solid', outlineWidth: 0 }, area: AREA });
