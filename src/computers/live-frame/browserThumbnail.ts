import { fetchLiveFrame } from '@/api/addresses/liveFrames';
import { createStore } from '@/lib/store';

const POLL_MS = 3000;
const NO_THUMBNAIL = { userId: '', image: '' };

/** The last thumbnail of the cloud browser, shown at once on the next visit. Kept only in memory. */
const thumbnail = createStore(NO_THUMBNAIL);
export const useThumbnailOf = (userId: string): string =>
  thumbnail.use((last) => (last.userId === userId ? last.image : ''));
export const forgetBrowserThumbnail = () => thumbnail.set(NO_THUMBNAIL);

/** Polls the thumbnail until the returned function is called. */
export function followThumbnail(userId: string): () => void {
  const lifetime = new AbortController();
  let timer: ReturnType<typeof setTimeout> | undefined;
  async function poll() {
    const image = await fetchLiveFrame({ kind: 'cloud', chat: '', peek: true }, lifetime.signal).catch(
      () => '',
    );
    if (lifetime.signal.aborted) return;
    if (image) thumbnail.set({ userId, image });
    timer = setTimeout(poll, POLL_MS);
  }
  void poll();
  return () => {
    lifetime.abort();
    clearTimeout(timer);
  };
}
