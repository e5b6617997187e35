import { useState } from 'react';
import type { IconName } from '@/ui/icons/Ionicons';
import { anchorFromEvent, type MenuAnchor } from '@/ui/menu/menuPlacement';
import { type MenuItem, SheetMenu } from '@/ui/menu/SheetMenu';
import { IconButton } from './IconButton';

type MenuButtonProps = { name: IconName; label: string; items: readonly MenuItem[] };

export function MenuButton({ name, label, items }: MenuButtonProps) {
  const [menu, setMenu] = useState<{ anchor: MenuAnchor | null } | null>(null);
  return (
    <>
      <IconButton
        name={name}
        label={label}
        onPress={(event) => setMenu({ anchor: anchorFromEvent(event) })}
      />
      <SheetMenu visible={menu !== null} anchor={menu?.anchor} onClose={() => setMenu(null)} items={items} />
    </>
  );
}
