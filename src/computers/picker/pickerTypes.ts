import type { IconName } from '@/ui/icons/Ionicons';
import type { MenuItem } from '@/ui/menu/menuItems';

export type PickerMenuItem = Pick<MenuItem, 'label' | 'icon' | 'destructive' | 'confirmLabel' | 'onPress'>;

type LabelledAction = { readonly label: string; readonly onPress: () => void };

/** A row of the picker. */
export type PickerPlace = {
  readonly key: string;
  readonly label: string;
  /** Shown behind the label, such as "Mac". */
  readonly sub?: string;
  readonly glyph: 'cloud' | 'computer';
  /** Heading above the group's first row. */
  readonly group?: string;
  /** Adds a green dot to the glyph. */
  readonly online?: boolean;
  /** Strikes the glyph through. */
  readonly away?: boolean;
  /** Greys out the label and the glyph. */
  readonly dim?: boolean;
  readonly disabled?: boolean;
  readonly busy?: boolean;
  readonly selected?: boolean;
  readonly onPress: () => void;
  /** Opens the computer's screen, whereas `onPress` chooses the computer. */
  readonly open?: LabelledAction;
  readonly menu?: { readonly label: string; readonly items: readonly PickerMenuItem[] };
};

export type PickerAction = LabelledAction & {
  readonly key: string;
  readonly icon: IconName;
  readonly disabled?: boolean;
};
