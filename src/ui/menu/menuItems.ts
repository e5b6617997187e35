import type { ReactNode } from 'react';
import type { MenuIcon } from '@/ui/icons/menuIcons';
import type { ThemeColors } from '@/ui/theme/palettes';

export type MenuItem = {
  label: string;
  onPress: () => void;
  icon?: MenuIcon;
  /** Second line; only in a card. */
  subtitle?: string;
  subtitleLines?: number;
  /** Before the icon; only in a card. */
  leading?: ReactNode;
  /** Heading of the group that the item belongs to. */
  section?: string;
  /** Given to each item of a choice. */
  selected?: boolean;
  destructive?: boolean;
  /** Asks for a second press, which then stands on the row. */
  confirmLabel?: string;
  disabled?: boolean;
};

export type MenuRow = {
  key: string;
  item: MenuItem;
  /** Stands above the first row of a section. */
  heading: string | null;
  /** A line parts the row from the one above, which belongs to the same section. */
  divided: boolean;
};

export const menuRows = (items: readonly MenuItem[]): MenuRow[] =>
  items.map((item, position) => {
    const above = items[position - 1];
    const sameSection = above !== undefined && (above.section || '') === (item.section || '');
    return {
      key: `${position} ${item.label}`,
      item,
      heading: (!sameSection && item.section) || null,
      divided: sameSection,
    };
  });

/** What an item is to a screen reader: one of several to choose from, or something to do. */
export const itemRole = ({ selected, disabled = false }: MenuItem) =>
  selected === undefined
    ? ({ accessibilityRole: 'button', accessibilityState: { disabled } } as const)
    : ({ accessibilityRole: 'radio', accessibilityState: { disabled, checked: selected } } as const);

export const itemColor = (item: MenuItem, colors: ThemeColors) =>
  item.destructive ? colors.danger : item.selected ? colors.selected : colors.text;
