import { fetchLiveFrame } from '@/api/addresses/liveFrames';
import { createStore } from '@/lib/store';

const EVERY_MS = 3000;
const NONE = { userId: '', image: '' };

/** The last thumbnail of the cloud browser, shown at once on the next visit. Kept only in memory. */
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
