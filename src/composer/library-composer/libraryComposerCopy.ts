/**
 * Holds the composer's texts by language, with the same keys in each. The keys that begin with
 * `voice` double as problem names: `useComposerTake` looks up a toast's text with the problem
 * itself as the key.
 */
export const LIBRARY_COMPOSER_COPY = {
  en: {
    cancel: 'Cancel',
    toText: 'To text',
    releaseCancel: 'Release to cancel',
    slideHint: 'Release to send · slide up to cancel',
    voiceTooShort: 'Recording too short — speak a bit longer',
    voiceFailed: 'Voice input failed',
    voiceNoSpeech: 'No speech detected — try again',
  },
  'zh-CN': {
    cancel: '取消',
    toText: '转文字',
    releaseCancel: '松开取消',
    slideHint: '松开发送 · 上滑取消',
    voiceTooShort: '录音太短，请多说一会儿',
    voiceFailed: '语音输入失败',
    voiceNoSpeech: '没听清，请靠近麦克风重试',
  },
  'zh-TW': {
    cancel: '取消',
    toText: '轉文字',
    releaseCancel: '鬆開取消',
    slideHint: '鬆開傳送 · 上滑取消',
    voiceTooShort: '錄音太短，請多說一會兒',
    voiceFailed: '語音輸入失敗',
    voiceNoSpeech: '沒聽清，請靠近麥克風重試',
  },
};
