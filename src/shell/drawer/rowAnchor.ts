import type { GestureResponderEvent, View } from 'react-native';
import type { MenuAnchor } from '@/ui/menu/menuPlacement';

/** Where the menu of a row opens: at the row, or at the finger when the row can't be measured. */
export function withRowAnchor(
  row: View | null,
  { nativeEvent: { pageX, pageY } }: GestureResponderEvent,
  open: (anchor: MenuAnchor) => void,
) {
  const finger = { x: pageX, y: pageY };
  if (!row) return open(finger);
  row.measureInWindow((x, y, w, h) => open(Number.isFinite(x) && w > 0 ? { x, y, w, h } : finger));
}
