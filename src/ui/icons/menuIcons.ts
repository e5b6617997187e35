import type { IconName, MaterialIconName } from './Ionicons';

export type MenuIcon = IconName | { mci: MaterialIconName };

export const MORE_ICON = 'ellipsis-vertical' satisfies MenuIcon;
export const PIN_ICON = { mci: 'pin-outline' } satisfies MenuIcon;
export const UNPIN_ICON = { mci: 'pin-off-outline' } satisfies MenuIcon;
export const SELECT_ICON = { mci: 'format-list-checks' } satisfies MenuIcon;
