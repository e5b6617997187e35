import { copyText } from './clipboard';
import type { ShareWay } from './shareText';

const isChoice = (error: unknown) => error instanceof Error && error.name === 'AbortError';

/** Browsers that can't share, or won't, have the text copied: whoever asked for it wants it elsewhere. */
export async function shareText(text: string, title: string): Promise<ShareWay> {
  if (navigator.canShare?.({ text, title })) {
    try {
      await navigator.share({ text, title });
      return 'shared';
    } catch (error) {
      if (isChoice(error)) return 'shared';
    }
  }
  await copyText(text);
  return 'copied';
}
