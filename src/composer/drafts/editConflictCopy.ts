import { useCopy } from '@/i18n/useCopy';

const COPY = {
  en: {
    changed: 'The instructions were changed on another device',
    changedEntry: 'This entry was changed on another device',
    both: 'Keep both texts',
    mine: 'Keep only mine',
  },
  'zh-CN': {
    changed: '指令已在另一台设备上更改',
    changedEntry: '这条记忆已在另一台设备上更改',
    both: '保留两段文字',
    mine: '只保留我的',
  },
  'zh-TW': {
    changed: '指令已在另一台裝置上更改',
    changedEntry: '這條記憶已在另一台裝置上更改',
    both: '保留兩段文字',
    mine: '只保留我的',
  },
};

export const useEditConflictCopy = () => useCopy(COPY);
