import { copyText } from '@/platform/system/clipboard';
import { openAppLink } from '@/platform/system/systemLinks';
import { openPlatformUrl } from '@/render/links/openPlatformUrl';
import { announceCopied } from '@/ui/controls/announceCopied';
import type { ActionView } from './actionView';

type ActionTarget = Pick<ActionView, 'copyText' | 'appLink' | 'webLink'>;

/**
 * Copies the text that can't be passed to the app, then opens the app, or its website if the app isn't
 * installed.
 */
export async function openActionCard(
  { copyText: text, appLink, webLink }: ActionTarget,
  onCopied: (copied: boolean) => void,
): Promise<void> {
  if (text) {
    const copied = await copyText(text).then(
      () => true,
      () => false,
    );
    if (copied) announceCopied();
    onCopied(copied);
  }
  if (appLink && (await openAppLink(appLink))) return;
  await openPlatformUrl(webLink);
}
