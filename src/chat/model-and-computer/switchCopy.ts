/*
 * Holds the words of the question asked before a switch of model or effort, in English and in
 * simplified and traditional Chinese. Each language has one question for either kind of switch and
 * a shared label for not being asked again.
 */
import { type InlineCopyTable, inlineFmt } from '@/i18n/inlineCopy';

/**
 * `message` gets display names, the current one first, so the caller has to translate them
 * beforehand.
 */
type Question = { title: string; message: (from: string, to: string) => string; confirm: string };
type Copy = { model: Question; effort: Question; ack: string };

const costWarning = {
  // The placeholders count positions in the array: 'High' and 'Max' give "High → Max: …".
  en: (from: string, to: string) =>
    inlineFmt('{{0}} → {{1}}: the next message re-reads the chat, using more of your limit.', [from, to]),
  'zh-CN': (from: string, to: string) => `${from} → ${to}：下一条消息会重读整段对话，更耗额度。`,
  'zh-TW': (from: string, to: string) => `${from} → ${to}：下一則訊息會重讀整段對話，更耗額度。`,
};

export const SWITCH_COPY: InlineCopyTable<Copy> = {
  en: {
    model: { title: 'Switch model?', message: costWarning.en, confirm: 'Switch model' },
    effort: { title: 'Change effort?', message: costWarning.en, confirm: 'Change effort' },
    ack: "Don't ask again",
  },
  'zh-CN': {
    model: { title: '切换模型？', message: costWarning['zh-CN'], confirm: '切换模型' },
    effort: {
      title: '更改推理强度？',
      // Effort has its own message here, because its names are put in quotation marks and those of
      // models aren't.
      message: (from, to) => `「${from}」→「${to}」：下一条消息会重读整段对话，更耗额度。`,
      confirm: '更改强度',
    },
    ack: '不再询问',
  },
  'zh-TW': {
    model: { title: '切換模型？', message: costWarning['zh-TW'], confirm: '切換模型' },
    effort: {
      title: '變更推理強度？',
      message: (from, to) => `「${from}」→「${to}」：下一則訊息會重讀整段對話，更耗額度。`,
      confirm: '變更強度',
    },
    ack: '不再詢問',
  },
};
