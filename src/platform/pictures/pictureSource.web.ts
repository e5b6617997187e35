import { useEffect, useEffectEvent, useState } from 'react';
import { inDrawableSize } from './drawableSize';
import { lightDrawing } from './lightDrawing';
import type { PictureSource } from './pictureSource';

export type { PictureSource } from './pictureSource';

/** Without what could keep a browser busy. */
export const DRAWS_SVG: boolean = true;

const BROKEN = 'data:,';

/** The app's own files come without their type, so that no tab draws them as they are. */
const isDrawing = async (content: Blob) =>
  content.type.startsWith('image/')
    ? content.type.startsWith('image/svg')
    : (await content.slice(0, 4096).text()).includes('<svg');

async function addressOf({ uri, headers, passing }: PictureSource, signal: AbortSignal): Promise<string> {
  const answer = await fetch(uri, { headers, signal, cache: passing ? 'no-store' : 'default' });
  const content = await answer.blob();
  if (!answer.ok) return BROKEN;
  if (await isDrawing(content)) return lightDrawing(await content.text()).catch(() => BROKEN);
  // Of unknown content browsers show only plain pictures.
  const picture = await inDrawableSize(content).catch(() => null);
  return picture ? URL.createObjectURL(picture.slice()) : BROKEN;
}

/** Whoever names a picture in a chat could keep the browser busy with a drawing whenever the chat opens. */
export function usePictureSource(source: PictureSource): PictureSource | null {
  const { uri } = source;
  const isFetched = /^(https?|blob):/i.test(uri);
  const [fetched, setFetched] = useState<{ uri: string; address: string } | null>(null);
  // A new access token is no new picture.
  const fetchAddress = useEffectEvent((signal: AbortSignal) => addressOf(source, signal));
  useEffect(() => {
    if (!isFetched) return;
    const leaving = new AbortController();
    const coming = fetchAddress(leaving.signal);
    coming
      // Without an answer that scripts may read, the view finds out what is wrong.
      .catch(() => uri)
      .then((address) => leaving.signal.aborted || setFetched({ uri, address }));
    return () => {
      leaving.abort();
      // Not the one that was given: other views show it, too.
      coming.then((address) => URL.revokeObjectURL(address)).catch(() => {});
    };
  }, [uri, isFetched]);
  if (!isFetched) return source;
  return fetched?.uri === uri ? { uri: fetched.address } : null;
}
