/*
 * Declares the data that describes a picker's rows and actions: what to show, which state flags
 * apply and which callbacks to run. It holds types only.
 */
import type { IconName } from '@/ui/icons/Ionicons';
import type { MenuItem } from '@/ui/menu/menuItems';

/**
 * Picked from `MenuItem`, so the types of these fields follow it.
 */
export type PickerMenuItem = Pick<MenuItem, 'label' | 'icon' | 'destructive' | 'confirmLabel' | 'onPress'>;

type Press = { readonly label: string; readonly onPress: () => void };

export type PickerPlace = {
  readonly key: string;
  readonly label: string;
  readonly sub?: string;
  readonly glyph: 'cloud' | 'computer';
  readonly group?: string;
  readonly online?: boolean;
  readonly away?: boolean;
  readonly dim?: boolean;
  readonly disabled?: boolean;
  readonly busy?: boolean;
  readonly selected?: boolean;
  readonly onPress: () => void;
  /**
   * Separate from `onPress`, so one row can carry two different actions.
   */
  readonly open?: Press;
  readonly menu?: { readonly label: string; readonly items: readonly PickerMenuItem[] };
};

export type PickerAction = Press & {
  readonly key: string;
  readonly icon: IconName;
  readonly disabled?: boolean;
};
