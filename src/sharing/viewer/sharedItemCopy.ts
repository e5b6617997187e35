/**
 * Holds the texts for a shared file or folder in three languages under the same keys; "{n}" is the
 * place for the number.
 */
export const SHARED_ITEM_COPY = {
  en: {
    open: 'Open',
    save: 'Save',
    openElsewhere: 'Open in another app',
    items: '{n} item{s}',
    folder: 'Folder',
    failed: "Couldn't open it. Try again.",
    saveFailed: "Couldn't save. Try again.",
  },
  'zh-CN': {
    open: '打开',
    save: '保存',
    openElsewhere: '用其他应用打开',
    items: '{n} 项',
    folder: '文件夹',
    failed: '没打开成功，请重试',
    saveFailed: '没保存成功，请重试',
  },
  'zh-TW': {
    open: '開啟',
    save: '儲存',
    openElsewhere: '用其他應用程式開啟',
    items: '{n} 項',
    folder: '資料夾',
    failed: '沒開啟成功，請重試',
    saveFailed: '沒儲存成功，請重試',
  },
};

/**
 * The values are plain strings, so the other languages fit this type too.
 */
export type SharedItemCopy = (typeof SHARED_ITEM_COPY)['en'];
