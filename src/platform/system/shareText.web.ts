import { shareInBrowser } from './browserShare';
import { copyText } from './clipboard';
import type { ShareWay } from './shareText';

/** Browsers that can't share, or won't, have the text copied: whoever asked for it wants it elsewhere. */
export async function shareText(text: string, title: string): Promise<ShareWay> {
  if (await shareInBrowser({ text, title })) return 'shared';
  await copyText(text);
  return 'copied';
}
