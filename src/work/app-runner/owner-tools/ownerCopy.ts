import { useCopy } from '@/i18n/useCopy';

const COPY = {
  en: {
    edit: 'Edit with AI',
    dashboard: 'Admin dashboard',
    backToApp: 'Back to app',
    nowDashboard: 'Switched to owner dashboard',
    nowApp: 'Switched to user view',
    admin: 'Admin',
    restored: 'Restored version {{0}}',
    restoreNote: 'The current version is saved first, so you can switch back anytime.',
    restore: 'Restore',
    media: 'Photos & videos',
    files: 'Files',
  },
  'zh-CN': {
    edit: '让 AI 修改',
    dashboard: '管理后台',
    backToApp: '回到应用',
    nowDashboard: '已切换到管理后台',
    nowApp: '已切换到用户视图',
    admin: '管理',
    restored: '已恢复到第 {{0}} 版',
    restoreNote: '现在的版本会先存档，之后随时能换回来。',
    restore: '恢复',
    media: '图片与视频',
    files: '文件',
  },
  'zh-TW': {
    edit: '讓 AI 修改',
    dashboard: '管理後台',
    backToApp: '回到應用',
    nowDashboard: '已切換至管理後台',
    nowApp: '已切換至使用者畫面',
    admin: '管理',
    restored: '已還原到第 {{0}} 版',
    restoreNote: '目前的版本會先存檔，之後隨時能換回來。',
    restore: '還原',
    media: '圖片與影片',
    files: '檔案',
  },
};

export const useOwnerCopy = () => useCopy(COPY);
