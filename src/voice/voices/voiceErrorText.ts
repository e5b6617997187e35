/*
 * Turns a failed voice request into a sentence for the user. It first finds an error code, then
 * chooses between the message of the server, the texts in the table and the general wording for
 * errors. A usable server message comes before the table, except in traditional Chinese, where the
 * table comes first.
 */
import { looksTechnicalError, userErrorMessage } from '@/i18n/errorWording';
import type { InlineCopyTable } from '@/i18n/inlineCopy';
import { getLanguage } from '@/i18n/translation';
import { copyNow } from '@/i18n/useCopy';
import { readFailure } from '@/lib/failure';
import { inOneLanguage } from '../inOneLanguage';

/**
 * The keys are the error codes that `voiceCallErrorText` looks up. The 5 seconds and the 30 MB are
 * plain text, so a change of these limits must be made in all three languages.
 */
const TEXTS: InlineCopyTable<Record<string, string>> = {
  en: {
    too_short: 'Not enough clear speech. Record at least 5 seconds of one person talking',
    bad_audio: "Couldn't read this audio. Try another file",
    too_large: 'The file is too large. Choose audio under 30 MB',
    clone_limit: 'You have as many voices as you can keep. Delete one and try again',
    rejected: "This voice couldn't be cloned. Try a clearer recording",
    unavailable: "Voice cloning isn't available right now. Try again later",
    timeout: 'Cloning timed out. Please try again',
    data_home_cn: 'Your chats are kept at the mainland site, which has no voice calls yet',
    voice_not_found: 'Voice not found',
    name: 'Name is empty',
  },
  'zh-CN': {
    too_short: '清晰的人声太短了，请录至少 5 秒、只有一个人说话的声音',
    bad_audio: '读不了这个音频，换一个文件试试',
    too_large: '文件太大了，请选 30MB 以内的音频',
    clone_limit: '能保存的声音已经满了，删掉一个再试',
    rejected: '这个声音没能克隆，换一段更清晰的录音试试',
    unavailable: '暂时不能克隆声音，请稍后再试',
    timeout: '克隆超时了，请再试一次',
    data_home_cn: '你的对话保存在国内站，那里还没有语音通话',
    voice_not_found: '没有找到这个声音',
    name: '名字是空的',
  },
  'zh-TW': {
    too_short: '清晰的人聲太短了，請錄至少 5 秒、只有一個人說話的聲音',
    bad_audio: '讀不了這個音訊，換一個檔案試試',
    too_large: '檔案太大了，請選 30MB 以內的音訊',
    clone_limit: '能儲存的聲音已經滿了，刪掉一個再試',
    rejected: '這個聲音沒能複製，換一段更清晰的錄音試試',
    unavailable: '暫時不能複製聲音，請稍後再試',
    timeout: '複製逾時了，請再試一次',
    data_home_cn: '你的對話儲存在內地站，那裡還沒有語音通話',
    voice_not_found: '沒有找到這個聲音',
    name: '名字是空的',
  },
};

/**
 * Used for failures without a code: a bare 413 is read as 'too_large'.
 */
const CODES_BY_STATUS: ReadonlyMap<number | null, string> = new Map([
  [409, 'clone_limit'],
  [413, 'too_large'],
]);

export function voiceCallErrorText(error: unknown, fallback: string): string {
  const language = getLanguage();
  const failure = readFailure(error);
  const code = failure.code ?? CODES_BY_STATUS.get(failure.status);
  const texts = copyNow(TEXTS);
  // Looks only at the table's own keys. A code such as 'constructor' would otherwise find an
  // inherited function and return it as the text.
  const ownText = code && Object.hasOwn(texts, code) ? texts[code] : undefined;
  // The server has no texts in traditional Chinese.
  if (language === 'zh-TW' && ownText) return ownText;
  // The server message is considered only with a code and an error status. A missing status counts
  // as 0, so the choice falls to the table or the general wording.
  if (code && (failure.status ?? 0) >= 400) {
    // A message can hold two languages: '太短了 / Too short' becomes 'Too short' in English.
    const serverText = inOneLanguage(failure.message, language);
    // A message that only repeats the code is no sentence: 'voice_not_found' gives way to 'Voice
    // not found' from the table.
    if (serverText && serverText !== code && !looksTechnicalError(serverText)) return serverText;
  }
  return ownText ?? userErrorMessage(error, fallback);
}
