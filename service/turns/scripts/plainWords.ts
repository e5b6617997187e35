/*
 * Holds the wording of the plain reply in each written language. Every language fills the same set
 * of sentences; those that need a value are functions, the others are strings. The plain script
 * picks one set by the language of the message and joins its sentences with Markdown of its own,
 * so the texts must fit what follows them.
 */
import type { WrittenLanguage } from '../../core/writtenLanguage';

export type PlainWords = {
  /**
   * Given to think, not say. The bold first line and the blank line after it form a heading above
   * the sentence.
   */
  read: (characters: number) => string;
  /**
   * Used only when the project has instructions; both values go in as they are.
   */
  project: (name: string, instructions: string) => string;
  /**
   * The caller leaves this sentence out when no file is found, so the list has at least one name.
   */
  files: (names: readonly string[]) => string;
  /**
   * Receives the user's own instructions already trimmed, and is skipped when nothing is left of
   * them.
   */
  instructions: (text: string) => string;
  /**
   * Said only when rememberFromChat reports a result for this message.
   */
  remembered: string;
  /**
   * A quote follows, in the plain reply and in the answer to a late message, hence the colon at
   * the end.
   */
  wrote: string;
  /**
   * The list of demo phrases follows directly, so each translation ends by inviting the user to
   * send one of them. The phrases themselves are not translated, because the choice of script
   * looks for them literally.
   */
  repeats: string;
};

const ENGLISH: PlainWords = {
  read: (characters) => `**Reading the message**\n\nIt has ${characters} characters.`,
  project: (name, instructions) => `I follow the instructions of ${name}: ${instructions}`,
  files: (names) => `I know its files: ${names.join(', ')}.`,
  instructions: (text) => `I follow your instructions: ${text}`,
  remembered: 'I will remember that.',
  wrote: 'You wrote:',
  repeats: 'This machine has no model of its own, so I only **repeat** it. To see more, write one of these:',
};

/**
 * Not a mere change of characters from the traditional set: the words differ too, such as 消息 and
 * 訊息 for a message, or 文件 and 檔案 for a file. A change in one set has to be worded anew in the
 * other.
 */
const SIMPLIFIED: PlainWords = {
  read: (characters) => `**阅读消息**\n\n这条消息有 ${characters} 个字符。`,
  project: (name, instructions) => `我会按「${name}」的指令回答：${instructions}`,
  // Chinese and Japanese separate the names with 、 instead of a comma and a space.
  files: (names) => `我看过项目里的文件：${names.join('、')}。`,
  instructions: (text) => `我会按你的指令回答：${text}`,
  remembered: '我记住了。',
  wrote: '你写的是：',
  repeats: '这台机器上没有模型，所以我只能**复述**。想看更多，可以发送：',
};

const TRADITIONAL: PlainWords = {
  read: (characters) => `**閱讀訊息**\n\n這則訊息有 ${characters} 個字元。`,
  project: (name, instructions) => `我會依「${name}」的指令回答：${instructions}`,
  files: (names) => `我看過專案裡的檔案：${names.join('、')}。`,
  instructions: (text) => `我會依你的指令回答：${text}`,
  remembered: '我記住了。',
  wrote: '你寫的是：',
  repeats: '這台機器上沒有模型，所以我只能**複述**。想看更多，可以傳送：',
};

const JAPANESE: PlainWords = {
  // The number stands directly before its counter without a space, as in Korean: 12文字.
  read: (characters) => `**メッセージを読んでいます**\n\n${characters}文字あります。`,
  project: (name, instructions) => `「${name}」の指示に従います：${instructions}`,
  files: (names) => `プロジェクトのファイルを確認しました：${names.join('、')}`,
  instructions: (text) => `あなたの指示に従います：${text}`,
  remembered: '覚えておきます。',
  wrote: 'あなたのメッセージ：',
  repeats:
    'このマシンにはモデルがないため、**繰り返す**ことしかできません。ほかの動作を見るには、次のいずれかを送信してください：',
};

const KOREAN: PlainWords = {
  read: (characters) => `**메시지를 읽는 중**\n\n${characters}자입니다.`,
  project: (name, instructions) => `‘${name}’의 지침을 따릅니다: ${instructions}`,
  files: (names) => `프로젝트 파일을 확인했습니다: ${names.join(', ')}`,
  instructions: (text) => `지침을 따릅니다: ${text}`,
  remembered: '기억해 두겠습니다.',
  wrote: '보내신 메시지:',
  repeats: '이 컴퓨터에는 모델이 없어서 메시지를 **되풀이**하기만 합니다. 더 보려면 다음 중 하나를 보내세요:',
};

const SPANISH: PlainWords = {
  read: (characters) => `**Leyendo el mensaje**\n\nTiene ${characters} caracteres.`,
  project: (name, instructions) => `Sigo las instrucciones de ${name}: ${instructions}`,
  files: (names) => `Conozco sus archivos: ${names.join(', ')}.`,
  instructions: (text) => `Sigo tus instrucciones: ${text}`,
  remembered: 'Lo recordaré.',
  wrote: 'Escribiste:',
  repeats:
    'Esta máquina no tiene un modelo propio, así que solo lo **repito**. Para ver más, escribe una de estas frases:',
};

const PORTUGUESE: PlainWords = {
  // "Ela" agrees with "mensagem" in the heading, so the two have to change together.
  read: (characters) => `**Lendo a mensagem**\n\nEla tem ${characters} caracteres.`,
  project: (name, instructions) => `Sigo as instruções de ${name}: ${instructions}`,
  files: (names) => `Conheço os arquivos: ${names.join(', ')}.`,
  instructions: (text) => `Sigo suas instruções: ${text}`,
  remembered: 'Vou me lembrar disso.',
  wrote: 'Você escreveu:',
  repeats:
    'Esta máquina não tem um modelo próprio, então eu só **repito**. Para ver mais, escreva uma destas frases:',
};

const INDONESIAN: PlainWords = {
  read: (characters) => `**Membaca pesan**\n\nPanjangnya ${characters} karakter.`,
  project: (name, instructions) => `Saya mengikuti instruksi ${name}: ${instructions}`,
  files: (names) => `Saya mengenal filenya: ${names.join(', ')}.`,
  instructions: (text) => `Saya mengikuti instruksi Anda: ${text}`,
  remembered: 'Akan saya ingat.',
  wrote: 'Anda menulis:',
  repeats:
    'Mesin ini tidak punya model sendiri, jadi saya hanya **mengulanginya**. Untuk melihat lebih banyak, tulis salah satu dari ini:',
};

const VIETNAMESE: PlainWords = {
  read: (characters) => `**Đang đọc tin nhắn**\n\nTin nhắn có ${characters} ký tự.`,
  project: (name, instructions) => `Tôi làm theo hướng dẫn của ${name}: ${instructions}`,
  files: (names) => `Tôi biết các tệp: ${names.join(', ')}.`,
  instructions: (text) => `Tôi làm theo hướng dẫn của bạn: ${text}`,
  remembered: 'Tôi sẽ ghi nhớ.',
  wrote: 'Bạn đã viết:',
  repeats:
    'Máy này không có mô hình riêng nên tôi chỉ **lặp lại**. Để xem thêm, hãy viết một trong các câu sau:',
};

/**
 * The Record type demands an entry for every WrittenLanguage: a language added to that type does
 * not compile until its words are here. For the same reason a lookup by detected language needs no
 * fallback.
 */
export const PLAIN_WORDS: Readonly<Record<WrittenLanguage, PlainWords>> = {
  en: ENGLISH,
  'zh-CN': SIMPLIFIED,
  'zh-TW': TRADITIONAL,
  ja: JAPANESE,
  ko: KOREAN,
  es: SPANISH,
  'pt-BR': PORTUGUESE,
  id: INDONESIAN,
  vi: VIETNAMESE,
};
