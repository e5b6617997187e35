import { type ReactNode, useState } from 'react';
import { useWindowDimensions } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { selectionAsync } from '@/platform/screen/haptics';
import { CARD_ORIENTATIONS } from '@/ui/sheets/floatingCard';
import { StableModal } from '@/ui/sheets/StableModal';
import { MenuCard } from './MenuCard';
import { MenuPopover } from './MenuPopover';
import type { MenuItem } from './menuItems';
import type { MenuAlign, MenuAnchor } from './menuPlacement';

export type { MenuItem } from './menuItems';

type SheetMenuProps = {
  visible: boolean;
  items: readonly MenuItem[];
  onClose: () => void;
  /** Where the menu opens. Without an anchor, the menu is a card at the bottom of the screen. */
  anchor?: MenuAnchor | null;
  align?: MenuAlign;
  /** Heading of the card only. */
  title?: string;
  /** Heading of the popover, or of a card without a `title`. */
  caption?: string;
  emptyContent?: ReactNode;
};

/** Closes before the item's action runs. An action that opens a sheet or page must call `afterSheetClose`. */
export function SheetMenu({
  visible,
  items,
  onClose,
  anchor,
  align,
  title,
  caption,
  emptyContent,
}: SheetMenuProps) {
  const { t } = useTranslation();
  const validAnchor = useValidAnchor(anchor);
  const pick = (item: MenuItem) => {
    if (!item.selected && items.some(({ selected }) => selected)) void selectionAsync();
    onClose();
    item.onPress();
  };
  return (
    <StableModal
      visible={visible}
      transparent
      animationType="fade"
      supportedOrientations={CARD_ORIENTATIONS}
      accessibilityLabel={title || caption || t('common.more')}
      onRequestClose={onClose}
    >
      {validAnchor ? (
        <MenuPopover {...{ items, align, caption, onClose }} anchor={validAnchor} onPick={pick} />
      ) : (
        <MenuCard {...{ items, emptyContent, onClose }} title={title ?? caption} onPick={pick} />
      )}
    </StableModal>
  );
}

/** Returns null after the phone was folded or rotated, because the anchor's position has changed. */
function useValidAnchor(anchor: MenuAnchor | null | undefined) {
  const { width } = useWindowDimensions();
  const [opened, setOpened] = useState({ anchor, width });
  if (opened.anchor !== anchor) setOpened({ anchor, width });
  return opened.width === width ? anchor : null;
}
