import { Platform, Text, type TextProps, type TextStyle } from 'react-native';

/** Words for screen readers only, where sight tells the rest. */
export const HiddenText = (props: TextProps) =>
  props.children ? <Text {...props} style={unseenText} /> : null;

/** Phones read out only what is on the screen, be it as small as a point. */
const UNSEEN: object =
  Platform.OS === 'web' ? { clipPath: 'inset(50%)', whiteSpace: 'nowrap' } : { color: 'transparent' };

/** For texts of another kind that only screen readers are to find. */
export const unseenText: TextStyle = {
  position: 'absolute',
  width: 1,
  height: 1,
  overflow: 'hidden',
  userSelect: 'none',
  ...UNSEEN,
};
