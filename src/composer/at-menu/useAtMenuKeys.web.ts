import { useState } from 'react';
import { hasTouchOnly, plainKey } from '@/composer/input/keyPresses';
import type { AtMenuItem } from './atMenu';
import type { OpenAtMenu } from './useAtMenu';
import type { AtMenuKeys } from './useAtMenuKeys';

export type { AtMenuKeys } from './useAtMenuKeys';

export function useAtMenuKeys(open: OpenAtMenu | null, onSelect: (item: AtMenuItem) => void): AtMenuKeys {
  const query = open?.trigger.query;
  const [chosenByArrows, setChosenByArrows] = useState({ query, key: '' });
  const items = open?.menu.items ?? [];
  const activeIndex =
    chosenByArrows.query === query ? items.findIndex(({ key }) => key === chosenByArrows.key) : -1;
  const active = items[activeIndex] ?? (hasTouchOnly() ? undefined : items[0]);

  // Without an active item, "down" selects the first one and "up" the last one.
  const step = (by: 1 | -1) => {
    const from = active ? items.indexOf(active) : by > 0 ? -1 : 0;
    const next = items.at((from + by) % items.length);
    if (next) setChosenByArrows({ query, key: next.key });
  };

  return {
    activeKey: active?.key ?? null,
    onKeyPress(event) {
      if (!open) return;
      const key = plainKey(event.nativeEvent);
      if (key === 'Escape') open.dismiss();
      else if (!items.length) return;
      else if (key === 'ArrowDown') step(1);
      else if (key === 'ArrowUp') step(-1);
      else if (key === 'Enter' && active) onSelect(active);
      else return;
      event.preventDefault();
    },
  };
}
