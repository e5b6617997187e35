import { useState } from 'react';
import { useTranslation } from '@/i18n/translation';
import { IconButton } from '@/ui/header/IconButton';
import { anchorFromEvent, type MenuAnchor } from '@/ui/menu/menuPlacement';
import { SheetMenu } from '@/ui/menu/SheetMenu';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { openRoutineChat } from './openRoutineChat';

/** Offers the two ways to a new routine. */
export function RoutineAddButton({ onManual }: { onManual: () => void }) {
  const { t, i18n } = useTranslation();
  const [menu, setMenu] = useState<{ anchor: MenuAnchor | null } | null>(null);
  return (
    <>
      <IconButton
        name="add"
        label={t('routines.create')}
        onPress={(event) => setMenu({ anchor: anchorFromEvent(event) })}
      />
      <SheetMenu
        visible={menu !== null}
        anchor={menu?.anchor}
        onClose={() => setMenu(null)}
        items={[
          {
            label: t('routines.createManually'),
            icon: 'pencil-outline',
            onPress: () => afterSheetClose(onManual),
          },
          {
            label: t('routines.createInChat'),
            icon: { mci: 'message-plus-outline' },
            onPress: () => afterSheetClose(() => openRoutineChat(i18n.language)),
          },
        ]}
      />
    </>
  );
}
