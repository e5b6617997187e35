import type * as Device from '@/platform/clipboard';

let copied = '';
/** What went beside the last text. */
export let copiedHtml: string | undefined;

export const copyText: typeof Device.copyText = async (text, html) => {
  copied = text;
  copiedHtml = html;
};
export const readCopiedText: typeof Device.readCopiedText = async () => copied;
