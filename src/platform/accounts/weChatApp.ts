/*
 * Wraps a native module that may be absent from the build. `isConfigured` and `isInstalled` then
 * answer false, as they do on errors, whereas `authorize` throws, so its callers must handle
 * failures.
 */
import { requireOptionalNativeModule } from 'expo';
import { isRecord } from '@/lib/isRecord';
import { textOf } from '@/lib/readers';

type NativeWeChat = {
  isConfigured(): unknown;
  isInstalled(): Promise<unknown>;
  authorize(state: string): Promise<unknown>;
};

const native = requireOptionalNativeModule<NativeWeChat>('QelWeChat');

export type WeChatAuthorization = { code: string; state: string };

export const weChatApp = {
  isConfigured(): boolean {
    try {
      return native?.isConfigured() === true;
    } catch {
      return false;
    }
  },
  async isInstalled(): Promise<boolean> {
    try {
      return (await native?.isInstalled()) === true;
    } catch {
      return false;
    }
  },
  async authorize(state: string): Promise<WeChatAuthorization> {
    if (!native) throw Object.assign(new Error('No WeChat'), { code: 'ERR_WECHAT_NOT_CONFIGURED' });
    const answer = await native.authorize(state);
    // An answer that isn't a record resolves to empty texts instead of rejecting.
    return isRecord(answer)
      ? { code: textOf(answer.code), state: textOf(answer.state) }
      : { code: '', state: '' };
  },
};
