import { shareInBrowser } from './browserShare';
import { copyText } from './clipboard';
import type { ShareWay } from './shareText';

export async function shareText(text: string, title: string): Promise<ShareWay> {
  if (await shareInBrowser({ text, title })) return 'shared';
  await copyText(text);
  return 'copied';
}
