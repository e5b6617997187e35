import { View } from 'react-native';
import { createStore } from '@/lib/store';

/** Heads of pages are this high. What hangs below them begins here, from the top of the safe area. */
export const HEAD_HEIGHT = 52;

const room = createStore(0);

/** How much of the content below the heads a notice covers, as long as it shows; 0 without one. */
export const keepNoticeRoom = (height: number) => room.set(height);

/** Stands below the head of a page, and moves its content out from under the notice. */
export function NoticeRoom() {
  const height = room.use();
  return height > 0 && <View style={{ height }} />;
}
