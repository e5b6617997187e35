/*
 * Keeps the last copied text and HTML for tests to read.
 */
import type * as Device from '@/platform/system/clipboard';

export let copiedText = '';
export let copiedHtml: string | undefined;

export const copyText: typeof Device.copyText = async (text, html) => {
  copiedText = text;
  // A copy without HTML resets this to undefined, so no earlier HTML lingers.
  copiedHtml = html;
};
