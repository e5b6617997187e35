/*
 * Holds the texts for editing a queued message and for names no longer on the phone, in three
 * languages.
 */
import { inlineFmt } from '@/i18n/inlineCopy';

/** For the lines above the text field. */
export const LINE_COPY = {
  en: {
    editing: 'Editing queued message',
    lost: (names: string) => inlineFmt('No longer on this phone: {{0}}', [names]),
  },
  'zh-CN': { editing: '正在编辑排队的消息', lost: (names: string) => `已不在此手机上：${names}` },
  'zh-TW': { editing: '正在編輯排隊的訊息', lost: (names: string) => `已不在此手機上：${names}` },
};
