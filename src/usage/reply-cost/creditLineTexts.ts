/*
 * Holds the texts of the credit card in English and in simplified and traditional Chinese. Besides
 * plain words, each language has functions for the title and for token counts, because word order,
 * plural and number steps differ. The keys `image` to `browser` are also the names of the cost
 * parts by which `creditLines` looks up its labels, so they must be renamed together.
 */
import { type InlineCopyTable, inlineCopy, inlineFmt, inlineText } from '@/i18n/inlineCopy';
import { formatNumber, groupedCount } from '@/i18n/numbers';

const english = {
  label: 'Credits used',
  missing: 'No credit record',
  model: 'Model',
  in: 'In',
  cached: 'Cached',
  out: 'Out',
  tokens: 'tokens',
  image: 'Images',
  video: 'Videos',
  model3d: '3D models',
  expert: 'Deep analysis',
  connector: 'Connector calls',
  browser: 'Browser',
  app: 'App build',
  file: 'File creation',
  compaction: 'Organizing context',
  other: 'Other',
  // The amount comes in already formatted, and appears once as the number and once to choose the
  // word after it.
  reply: (amount: string) => inlineFmt('This reply · {{0}} {{1}}', [amount, creditWord(amount)]),
  turn: (amount: string) => inlineFmt('This turn · {{0}} {{1}}', [amount, creditWord(amount)]),
  count: (count: number) => shortCount(count, [1_000_000, 'M', 1000, 'K']),
};

/**
 * Compares the formatted text, so "1" gives "credit", while "0" and "1.5" give "credits".
 */
const creditWord = (amount: string) => inlineText(amount === '1' ? 'credit' : 'credits');

/** For example `[1_000_000, 'M', 1000, 'K']`. */
type Magnitudes = readonly [large: number, largeWord: string, small: number, smallWord: string];

const oneDecimal = (value: number) => formatNumber(value, 1);

/** Writes 9,999 in full, 12,345 as "12.3K" and 2,500,000 as "2.5M". */
function shortCount(count: number, [large, largeWord, small, smallWord]: Magnitudes): string {
  // The large step is tested first, so the steps below deal with smaller counts only.
  if (count >= large) return oneDecimal(count / large) + largeWord;
  if (count < 10_000) return groupedCount(count);
  const value = count / small;
  // From 100,000 on, thousands lose their decimal: 123,456 becomes "123K". With a step of 10,000
  // the decimal stays, and the same count becomes "12.3万".
  return (small === 1000 && count >= 100_000 ? String(Math.round(value)) : oneDecimal(value)) + smallWord;
}

/**
 * Taken from the English table, so a new text is added there first.
 */
export type CreditTexts = typeof english;

export const CREDIT_TEXTS: InlineCopyTable<CreditTexts> = inlineCopy({
  en: english,
  'zh-CN': {
    label: '积分消耗',
    missing: '没有积分记录',
    model: '模型',
    in: '输入',
    cached: '缓存',
    out: '输出',
    tokens: 'token',
    image: '图片',
    video: '视频',
    model3d: '3D 模型',
    expert: '深度分析',
    connector: '连接器调用',
    browser: '浏览器',
    app: '应用构建',
    file: '文件创建',
    compaction: '整理上下文',
    other: '其他',
    reply: (amount) => `本条回复 · ${amount} 积分`,
    turn: (amount) => `本轮共 ${amount} 积分`,
    // Chinese groups large numbers by ten thousand: 250,000,000 is written as "2.5亿".
    count: (count) => shortCount(count, [100_000_000, '亿', 10_000, '万']),
  },
  'zh-TW': {
    label: '積分消耗',
    missing: '沒有積分記錄',
    model: '模型',
    in: '輸入',
    cached: '快取',
    out: '輸出',
    tokens: 'token',
    image: '圖片',
    video: '影片',
    model3d: '3D 模型',
    expert: '深度分析',
    connector: '連接器呼叫',
    browser: '瀏覽器',
    app: '應用建置',
    file: '檔案建立',
    compaction: '整理上下文',
    other: '其他',
    reply: (amount) => `本則回覆 · ${amount} 積分`,
    turn: (amount) => `本輪共 ${amount} 積分`,
    count: (count) => shortCount(count, [100_000_000, '億', 10_000, '萬']),
  },
});
