/** What is called by its kind where it may pass for something of ours. */
export const SHARED_THINGS = {
  en: { file: 'Shared file', folder: 'Shared folder', app: 'Shared app' },
  'zh-CN': { file: '分享的文件', folder: '分享的文件夹', app: '分享的应用' },
  'zh-TW': { file: '分享的檔案', folder: '分享的資料夾', app: '分享的應用' },
};
