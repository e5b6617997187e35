/** Actions that have `openOther` as their label are known by it. */
export const VIEWER_COPY = {
  en: {
    openOther: 'Open in another app',
    shareOther: 'Share…',
    savePhotos: 'Save to Photos',
    savedPhotos: 'Saved to Photos',
    fail: 'Something went wrong',
    more: 'More',
    share: 'Share',
    fullscreen: 'Full screen',
  },
  'zh-CN': {
    openOther: '用其他应用打开',
    shareOther: '分享…',
    savePhotos: '保存到相册',
    savedPhotos: '已保存到相册',
    fail: '操作失败，请重试',
    more: '更多',
    share: '分享',
    fullscreen: '全屏观看',
  },
  'zh-TW': {
    openOther: '用其他應用程式開啟',
    shareOther: '分享…',
    savePhotos: '儲存到相簿',
    savedPhotos: '已儲存到相簿',
    fail: '操作失敗，請重試',
    more: '更多',
    share: '分享',
    fullscreen: '全螢幕觀看',
  },
};
