import { useRef } from 'react';
import { type GestureResponderEvent, type StyleProp, View, type ViewStyle } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { longPressAsync } from '@/platform/screen/haptics';
import { Touchable, type TouchableProps } from '@/ui/controls/Touchable';
import { contextMenuProps } from './contextMenuProps';
import type { MenuAnchor } from './menuPlacement';

const LONG_PRESS_MS = 350;
const KEYS: object = { 'aria-keyshortcuts': 'Shift+F10' };

type MenuRowProps = Omit<TouchableProps, 'ref' | 'delayLongPress'> & {
  /** Called after a long press, and in browsers also by a right click and the menu key. */
  onMenu?: (anchor: MenuAnchor) => void;
  frameStyle?: StyleProp<ViewStyle>;
};

export function MenuRow({ onMenu, onLongPress, frameStyle, ...row }: MenuRowProps) {
  const { t } = useTranslation();
  const frame = useRef<View>(null);

  const showMenu = (fallbackAnchor: MenuAnchor) =>
    frame.current?.measureInWindow((x, y, w, h) =>
      onMenu?.(Number.isFinite(x) && w > 0 ? { x, y, w, h } : fallbackAnchor),
    );
  const handleLongPress = ({ nativeEvent: { pageX, pageY } }: GestureResponderEvent) => {
    void longPressAsync();
    showMenu({ x: pageX, y: pageY });
  };
  const showAtRow = () => showMenu({ x: 0, y: 0 });

  const menuAction = onMenu && {
    ...KEYS,
    accessibilityActions: [{ name: 'longpress', label: t('common.more') }],
    onAccessibilityAction: showAtRow,
  };

  return (
    <View ref={frame} collapsable={false} style={frameStyle} {...contextMenuProps(onMenu && showAtRow)}>
      <Touchable
        {...menuAction}
        delayLongPress={LONG_PRESS_MS}
        onLongPress={onMenu ? handleLongPress : onLongPress}
        {...row}
      />
    </View>
  );
}
