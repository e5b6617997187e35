/*
 * Draws the header button that works the sidebar, together with its glyph. The sidebar's state
 * decides the spoken label and the direction of the arrow. The hook is kept apart from the button
 * so that another control can offer the same toggle with its own look.
 */
import type { ColorValue } from 'react-native';
import Svg, { Path, Rect } from 'react-native-svg';
import { type TextKey, useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { pressSidebar, type SidebarState, useSidebar } from '@/ui/layout/sidebar';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { headerDisc } from './headerDisc';

/**
 * Each label names what a press offers in that state, not the state itself. The `Record` type
 * makes a new sidebar state a type error until it has a label.
 */
const LABELS: Readonly<Record<SidebarState, TextKey>> = {
  drawer: 'drawer.open',
  docked: 'drawer.hideSidebar',
  hidden: 'drawer.showSidebar',
};

export function useSidebarToggle() {
  const { t } = useTranslation();
  const sidebar = useSidebar();
  // "drawer" and "hidden" both count as collapsed. Only "docked" turns the arrow round.
  return { onPress: pressSidebar, collapsed: sidebar !== 'docked', label: t(LABELS[sidebar]) };
}

export function DrawerButton() {
  const { colors } = useTheme();
  const { onPress, collapsed, label } = useSidebarToggle();
  return (
    <Touchable
      rippleBorderless
      hitSlop={6}
      accessibilityLabel={label}
      onPress={onPress}
      style={headerDisc(colors)}
    >
      <SidebarGlyph color={colors.text} collapsed={collapsed} />
    </Touchable>
  );
}

type SidebarGlyphProps = { size?: number; color: ColorValue; collapsed?: boolean };

/**
 * The shapes use a 24-unit grid and scale with `size`: at the default 20, the 1.8 stroke is drawn
 * 1.5 wide. Collapsed, the arrow's tip is at x = 16 with its ends at 13, so it points right.
 * Otherwise the tip is at 13 and it points left. It's hidden from screen readers, so the control
 * around it must carry the label.
 */
export const SidebarGlyph = ({ size = 20, color, collapsed = true }: SidebarGlyphProps) => (
  <Svg
    aria-hidden
    width={size}
    height={size}
    viewBox="0 0 24 24"
    fill="none"
    stroke={color}
    strokeWidth={1.8}
    strokeLinecap="round"
    strokeLinejoin="round"
  >
    <Rect x={2.75} y={3.5} width={18.5} height={17} rx={3} />
    <Path d={`M8.5 3.8V20.2 ${collapsed ? 'M13 9L16 12L13 15' : 'M16 9L13 12L16 15'}`} />
  </Svg>
);
