import { useWindowDimensions } from 'react-native';
import { useKeyboardCover } from '@/ui/keyboard/keyboardState';
import { ReadToEnd, type ReadToEndProps } from './ReadToEnd';

/** The bars above and below the messages, and the rest of the question with its answers. */
const AROUND = 400;
const LEAST = 72;
const MOST = 240;

/** The same among messages: above the answers its beginning is in sight, also while a keyboard is open. */
export function ReadInChat(props: Omit<ReadToEndProps, 'style'>) {
  const { height } = useWindowDimensions();
  const room = height - useKeyboardCover() - AROUND;
  const maxHeight = Math.min(MOST, Math.max(LEAST, room));
  return <ReadToEnd nestedScrollEnabled {...props} style={{ flexGrow: 0, maxHeight }} />;
}
