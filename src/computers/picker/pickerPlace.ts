import type { IconName } from '@/ui/icons/Ionicons';
import type { MenuItem } from '@/ui/menu/menuItems';

export type PickerMenuItem = Pick<MenuItem, 'label' | 'icon' | 'destructive' | 'confirmLabel' | 'onPress'>;

type Press = { readonly label: string; readonly onPress: () => void };

/** A computer, or the cloud, as a row to choose. */
export type PickerPlace = {
  readonly key: string;
  readonly label: string;
  /** What kind of computer it is, or what is happening with it. */
  readonly sub?: string;
  readonly glyph: 'cloud' | 'computer';
  /** Heading of the rows that it belongs to. */
  readonly group?: string;
  readonly online?: boolean;
  /** Struck out. */
  readonly away?: boolean;
  readonly dim?: boolean;
  readonly disabled?: boolean;
  readonly busy?: boolean;
  readonly selected?: boolean;
  readonly onPress: () => void;
  /** Leads to the page of the place, beside choosing it. */
  readonly open?: Press;
  readonly menu?: { readonly label: string; readonly items: readonly PickerMenuItem[] };
};

export type PickerAction = Press & {
  readonly key: string;
  readonly icon: IconName;
  readonly disabled?: boolean;
};
