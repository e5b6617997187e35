/*
 * Holds the words of the model picker in English and in Simplified and Traditional Chinese. The
 * hook picks the entry for the UI language, while plain functions such as `catalogueRows` index
 * the same table with a language that they are given. Rows and the text around them therefore
 * match as long as both use the same language.
 */
import type { ChatEffort } from '@/conversations/models/modelCatalogue';
import { inlineCopy } from '@/i18n/inlineCopy';
import { type ContentLanguage, copyLang } from '@/i18n/languages';
import { useUiLanguage } from '@/i18n/translation';

type Copy = {
  title: string;
  effort: string;
  hybrid: string;
  /** `input`, `output` and `unit` are the words that screen readers say for a price. */
  input: string;
  output: string;
  unit: string;
  region: string;
  prices: string;
  ultra: string;
  /**
   * Keyed by `ChatEffort`, so an effort level that is added there also needs a label here.
   */
  efforts: Readonly<Record<ChatEffort, string>>;
};

export const MODEL_PICKER_COPY: Readonly<Record<ContentLanguage, Copy>> = inlineCopy({
  en: {
    title: 'Choose model',
    effort: 'Effort',
    hybrid: 'Top hybrid model',
    input: 'In',
    output: 'Out',
    unit: 'credits/1M tokens',
    region: 'Only the models above are available in your region',
    prices: 'Prices are input / output credits per 1M tokens',
    ultra:
      'Ultra can send several agents to work in parallel when it helps. It takes longer and uses more of your limit.',
    efforts: {
      low: 'Low',
      medium: 'Medium',
      high: 'High',
      xhigh: 'Extra high',
      max: 'Max',
      ultra: 'Ultra',
    },
  },
  'zh-CN': {
    title: '选择模型',
    effort: '推理强度',
    hybrid: '顶级混合模型',
    input: '输入',
    output: '输出',
    unit: '积分/百万 token',
    region: '当前地区仅提供以上模型',
    prices: '价格为每百万 token 的输入 / 输出积分',
    ultra: '极致会按需派出多个子代理并行工作，用时更久、消耗更多额度。',
    efforts: { low: '低', medium: '中', high: '高', xhigh: '更高', max: '最高', ultra: '极致' },
  },
  'zh-TW': {
    title: '選擇模型',
    effort: '推理強度',
    hybrid: '頂級混合模型',
    input: '輸入',
    output: '輸出',
    unit: '積分/百萬 token',
    region: '目前地區僅提供以上模型',
    prices: '價格為每百萬 token 的輸入 / 輸出積分',
    ultra: '極致會視需要派出多個子代理並行工作，耗時更久、消耗更多額度。',
    efforts: { low: '低', medium: '中', high: '高', xhigh: '更高', max: '最高', ultra: '極致' },
  },
});

/**
 * `copyLang` turns the UI language into one of the keys of the table. The language is returned
 * too, in the form that `catalogueRows` and `ownKeyRows` take.
 */
export function useModelPickerCopy() {
  const language = copyLang(useUiLanguage());
  return { language, copy: MODEL_PICKER_COPY[language] };
}
