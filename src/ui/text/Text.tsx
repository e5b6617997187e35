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

/**
 * Browsers fill the user's password for this site into every field for secrets, though it says "off": in the form of
 * another site it would go there. A new password is none that they know.
 */
const isForOthers = ({ secureTextEntry, autoComplete }: TextInputProps) =>
  secureTextEntry !== undefined && autoComplete === 'off';

function forBrowser(props: TextInputProps): object | undefined {
  if (!inBrowser) return undefined;
  return {
    ...(isForOthers(props) && { autoComplete: 'new-password' }),
    // The older name is all that the browser's toolkit knows. Without it, a field that stays loses the focus.
    ...(props.submitBehavior === 'submit' && { blurOnSubmit: false }),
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
