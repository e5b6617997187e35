import type { ReactNode } from 'react';
import type { MenuIcon } from '@/ui/icons/menuIcons';
import type { ThemeColors } from '@/ui/theme/palettes';

export type MenuItem = {
  label: string;
  onPress: () => void;
  icon?: MenuIcon;
  /** A second line. Cards only. */
  subtitle?: string;
  subtitleLines?: number;
  /** Placed before the icon. Cards only. */
  leading?: ReactNode;
  section?: string;
  /** Set for options of one choice: true for the chosen one, false for the others. */
  selected?: boolean;
  destructive?: boolean;
  /** Replaces the label after the first press. Only the second press runs the action. */
  confirmLabel?: string;
  disabled?: boolean;
};

export type MenuEntry = {
  key: string;
  item: MenuItem;
  heading: string | null;
  hasDivider: boolean;
};

export const menuEntries = (items: readonly MenuItem[]): MenuEntry[] =>
  items.map((item, position) => {
    const previousItem = items[position - 1];
    const sameSection = previousItem !== undefined && (previousItem.section || '') === (item.section || '');
    return {
      key: `${position} ${item.label}`,
      item,
      heading: (!sameSection && item.section) || null,
      hasDivider: sameSection,
    };
  });

export const itemRole = ({ selected, disabled = false }: MenuItem) =>
  selected === undefined
    ? ({ accessibilityRole: 'button', accessibilityState: { disabled } } as const)
    : ({ accessibilityRole: 'radio', accessibilityState: { disabled, checked: selected } } as const);

export const itemColor = (item: MenuItem, colors: ThemeColors) =>
  item.destructive ? colors.danger : item.selected ? colors.selected : colors.text;
