import { Platform, Text, type TextProps, type TextStyle } from 'react-native';

/** For information that others get by color or position. Controls without text get an `accessibilityLabel`. */
export const ScreenReaderText = (props: TextProps) =>
  props.children ? <Text {...props} style={screenReaderOnly} /> : null;

/** TalkBack ignores texts that are completely hidden, so phones draw a transparent one of a single point. */
const UNSEEN: object =
  Platform.OS === 'web' ? { clipPath: 'inset(50%)', whiteSpace: 'nowrap' } : { color: 'transparent' };

export const screenReaderOnly: TextStyle = {
  position: 'absolute',
  width: 1,
  height: 1,
  overflow: 'hidden',
  userSelect: 'none',
  ...UNSEEN,
};
