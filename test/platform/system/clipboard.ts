import type * as Device from '@/platform/system/clipboard';

/** What went beside the last text. */
export let copiedHtml: string | undefined;

export const copyText: typeof Device.copyText = async (_text, html) => {
  copiedHtml = html;
};
