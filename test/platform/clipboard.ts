import type * as Device from '@/platform/clipboard';

let copied = '';

export const copyText: typeof Device.copyText = async (text) => {
  copied = text;
};
export const readCopiedText: typeof Device.readCopiedText = async () => copied;
