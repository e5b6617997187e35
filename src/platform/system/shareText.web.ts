import { copyText } from './clipboard';

/** Browsers that can't share have the text copied: whoever asked for it wants it elsewhere. */
export async function shareText(text: string, title: string): Promise<void> {
  await (navigator.canShare?.({ text, title }) ? navigator.share({ text, title }) : copyText(text));
}
