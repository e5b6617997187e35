export const DICTATION_COPY = {
  en: { input: 'Voice input', transcribing: 'Transcribing' },
  'zh-CN': { input: '语音输入', transcribing: '正在转写' },
  'zh-TW': { input: '語音輸入', transcribing: '正在轉寫' },
};
