import type * as Device from '@/platform/accounts/weChatApp';

export type { WeChatAuthorization } from '@/platform/accounts/weChatApp';

export const weChatOnDevice = {
  configured: true,
  installed: true,
  authorize: async (state: string): Promise<Device.WeChatAuthorization> => ({ code: 'wechat-code', state }),
};

export const weChatApp: typeof Device.weChatApp = {
  isConfigured: () => weChatOnDevice.configured,
  isInstalled: async () => weChatOnDevice.installed,
  authorize: (state) => weChatOnDevice.authorize(state),
};
