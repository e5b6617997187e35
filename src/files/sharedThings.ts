/** What is called by its kind where it may pass for something of ours. */
export const SHARED_THINGS = {
  en: { file: 'Shared file', app: 'Shared app' },
  'zh-CN': { file: '分享的文件', app: '分享的应用' },
  'zh-TW': { file: '分享的檔案', app: '分享的應用' },
};
