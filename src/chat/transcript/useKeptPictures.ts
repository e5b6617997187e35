import { useEffect } from 'react';
import { cacheChatImage } from '@/cache/media/chatImages';
import type { Rows } from './rowChanges';

const addressesIn = (rows: Rows): string[] =>
  rows.flatMap(({ attachments = [] }) =>
    attachments.flatMap((block) => (block.type === 'image' && block.src ? [block.src] : [])),
  );

/** The pictures of the rows in the list are there before somebody scrolls to them, and without a network. */
export function useKeptPictures(rows: Rows) {
  // Rows change with every piece of a reply, their pictures hardly ever.
  const addresses = [...new Set(addressesIn(rows))].join('\n');
  useEffect(() => {
    for (const address of addresses.split('\n')) {
      if (address) cacheChatImage(address).catch(() => {});
    }
  }, [addresses]);
}
