/*
 * Renders a three-dot button for one picker row and the menu it opens. A press is turned into an
 * anchor, and that single piece of state decides both whether the menu is visible and where it is
 * placed. Closing the menu or a change of window size sets the anchor back to null.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, useWindowDimensions } from 'react-native';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { anchorFromEvent, type MenuAnchor } from '@/ui/menu/menuPlacement';
import { SheetMenu } from '@/ui/menu/SheetMenu';
import { useTheme } from '@/ui/theme/ThemeProvider';
import type { PickerPlace } from './pickerTypes';

type PickerRowMenuProps = { menu: NonNullable<PickerPlace['menu']>; disabled?: boolean };

/**
 * `disabled` blocks presses and dims the button, but it doesn't close a menu that is already open,
 * because visibility depends on the anchor alone.
 */
export function PickerRowMenu({ menu, disabled }: PickerRowMenuProps) {
  const { colors } = useTheme();
  const { width, height } = useWindowDimensions();
  // Null means closed, so there is no separate open flag that could disagree with the position.
  const [anchor, setAnchor] = useState<MenuAnchor | null>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: turning the phone moves the button, so the menu closes
  useEffect(() => setAnchor(null), [width, height]);
  return (
    <>
      <Touchable
        rippleBorderless
        accessibilityLabel={menu.label}
        accessibilityState={{ disabled, expanded: anchor !== null }}
        disabled={disabled}
        hitSlop={6}
        onPress={(event) => setAnchor(anchorFromEvent(event))}
        style={[styles.button, disabled && styles.disabled]}
      >
        <Ionicons name="ellipsis-horizontal" size={18} color={colors.textDim} />
      </Touchable>
      <SheetMenu
        visible={anchor !== null}
        anchor={anchor}
        align="end"
        items={menu.items}
        onClose={() => setAnchor(null)}
      />
    </>
  );
}

const styles = StyleSheet.create({
  button: {
    width: 36,
    height: 36,
    marginRight: 6,
    borderRadius: 18,
    alignItems: 'center',
    justifyContent: 'center',
  },
  disabled: { opacity: 0.45 },
});
