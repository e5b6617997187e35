import { fetchLiveFrame } from '@/api/addresses/liveFrames';
import { createStore } from '@/lib/store';

const EVERY_MS = 3000;

/** Asks for the picture of one cloud browser as long as somebody looks at it. */
function createThumbnail(chat: string) {
  const image = createStore('');
  let holders = 0;
  let stop = () => {};

  function follow(): () => void {
    const source = new AbortController();
    let timer: ReturnType<typeof setTimeout> | undefined;
    const ask = async () => {
      const picture = await fetchLiveFrame({ kind: 'cloud', chat, peek: true }, source.signal).catch(
        () => '',
      );
      if (source.signal.aborted) return;
      if (picture) image.set(picture);
      timer = setTimeout(ask, EVERY_MS);
    };
    void ask();
    return () => {
      source.abort();
      clearTimeout(timer);
    };
  }

  return {
    image,
    /** Gives back the release. */
    hold(): () => void {
      if (!holders) stop = follow();
      holders += 1;
      return () => {
        holders -= 1;
        if (!holders) stop();
      };
    },
  };
}

const thumbnails = new Map<string, ReturnType<typeof createThumbnail>>();

/** One for each user and chat, however many views show it. It keeps its last picture. */
export function browserThumbnail(userId: string, chat: string) {
  const key = `${userId}:${chat}`;
  const thumbnail = thumbnails.get(key) ?? createThumbnail(chat);
  thumbnails.set(key, thumbnail);
  return thumbnail;
}

export const forgetBrowserThumbnails = () => thumbnails.clear();
