import { fetchLiveFrame } from '@/api/addresses/liveFrames';
import { createStore } from '@/lib/store';

const EVERY_MS = 3000;
const NONE = { userId: '', image: '' };

/** Kept only in memory. The next visit starts with this thumbnail. */
const thumbnail = createStore(NONE);
export const useThumbnailOf = (userId: string): string =>
  thumbnail.use((last) => (last.userId === userId ? last.image : ''));
export const forgetBrowserThumbnail = () => thumbnail.set(NONE);

export function followThumbnail(userId: string): () => void {
  const source = new AbortController();
  let timer: ReturnType<typeof setTimeout> | undefined;
  async function ask() {
    const image = await fetchLiveFrame({ kind: 'cloud', chat: '', peek: true }, source.signal).catch(
      () => '',
    );
    if (source.signal.aborted) return;
    if (image) thumbnail.set({ userId, image });
    timer = setTimeout(ask, EVERY_MS);
  }
  void ask();
  return () => {
    source.abort();
    clearTimeout(timer);
  };
}
