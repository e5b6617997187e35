/*
 * Tries the browser's own sharing first and falls back to the clipboard; the result tells the
 * caller which it was.
 */
import { shareInBrowser } from './browserShare';
import { copyText } from './clipboard';
import type { ShareResult } from './shareText';

export async function shareText(text: string, title: string): Promise<ShareResult> {
  if (await shareInBrowser({ text, title })) return 'shared';
  await copyText(text);
  return 'copied';
}
