import { useWindowDimensions } from 'react-native';
import { useKeyboardCover } from '@/ui/keyboard/keyboardState';
import { useFontFactor } from '@/ui/theme/useFontFactor';
import { ReadToEnd, type ReadToEndProps } from './ReadToEnd';

/** The bars above and below the messages, and the rest of the question with its answers. */
const AROUND = 450;
/** A line, and the button below it. */
const LEAST = 72;

/** The same among messages: above the answers its beginning is in sight, also while a keyboard is open. */
export function ReadInChat(props: Omit<ReadToEndProps, 'style'>) {
  const { height } = useWindowDimensions();
  const maxHeight = Math.max(LEAST * useFontFactor(), height - useKeyboardCover() - AROUND);
  return <ReadToEnd nestedScrollEnabled {...props} style={{ flexGrow: 0, maxHeight }} />;
}
