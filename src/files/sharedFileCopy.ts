/** What somebody else's file is called where it may pass for something else. */
export const SHARED_FILE = { en: 'Shared file', 'zh-CN': '分享的文件', 'zh-TW': '分享的檔案' };
