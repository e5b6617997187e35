export const ADMIN_COPY = {
  en: {
    title: 'Operations usage',
    failed: 'Unable to load operations usage',
    refused: 'This account does not have access',
    reload: 'Reload',
  },
  'zh-CN': {
    title: '运营用量',
    failed: '运营用量加载失败',
    refused: '此账号没有访问权限',
    reload: '重新加载',
  },
  'zh-TW': {
    title: '營運用量',
    failed: '營運用量載入失敗',
    refused: '此帳號沒有存取權限',
    reload: '重新載入',
  },
};
