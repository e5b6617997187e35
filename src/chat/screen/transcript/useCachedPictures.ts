import { useEffect } from 'react';
import { cacheChatImage } from '@/cache/media/chatImages';
import { pictureDownload } from '@/cache/media/pictureDownloads';
import type { Rows } from '@/chat/state/rowChanges';
import { thumbnailUrl } from '@/render/media/thumbnailUrl';

const addressesIn = (rows: Rows): string[] =>
  rows.flatMap(({ attachments = [] }) =>
    attachments.flatMap((block) => (block.type === 'image' && block.src ? thumbnailUrl(block) : [])),
  );

function cachePicture(address: string) {
  const cache = () => void cacheChatImage(address).catch(() => {});
  const runningDownload = pictureDownload(address);
  // Afterwards, the copy is made from the downloaded picture.
  if (runningDownload) void runningDownload.then(cache);
  else cache();
}

/** Keeps pictures of the messages on screen on the device, so that they are shown without a network. */
export function useCachedPictures(rows: Rows) {
  // A string, because the rows change with every bit of streamed text, but their pictures hardly ever.
  const addresses = [...new Set(addressesIn(rows))].join('\n');
  useEffect(() => {
    for (const address of addresses.split('\n')) {
      if (address) cachePicture(address);
    }
  }, [addresses]);
}
