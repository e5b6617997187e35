import { inlineText } from '@/i18n/inlineCopy';
import { copyLang, type UiLanguage } from '@/i18n/languages';

/** A placeholder of the template, such as "【task】". */
export const ROUTINE_SLOT_RE = /【[^【】\n]*】/g;

const ENGLISH_TEMPLATE = 'Create a scheduled task: every 【interval】, do 【task】';
const CHINESE_TEMPLATES = {
  'zh-CN': '我要创建一个定时任务，每【时间间隔】执行【具体任务】',
  'zh-TW': '我要建立一個定時任務，每【時間間隔】執行【具體任務】',
} as const;

export function routineChatTemplate(language: UiLanguage): string {
  const copyLanguage = copyLang(language);
  return copyLanguage === 'en' ? inlineText(ENGLISH_TEMPLATE) : CHINESE_TEMPLATES[copyLanguage];
}

const textBeforeSlot = (template: string) => template.split('【')[0] ?? '';

/** Whether the text still begins like the template, in any language. */
export function isRoutineChatTemplate(text: string): boolean {
  const start = text.trimStart();
  const beginnings = [...Object.values(CHINESE_TEMPLATES), inlineText(ENGLISH_TEMPLATE)].map(textBeforeSlot);
  return beginnings.some((beginning) => beginning !== '' && start.startsWith(beginning));
}

export type TemplatePart = { text: string; slot: boolean };

/** Divides the template into normal text and slots, which are drawn differently. Null for other texts. */
export function routineSlotParts(text: string | null | undefined): readonly TemplatePart[] | null {
  if (!text || !isRoutineChatTemplate(text)) return null;
  const slots = [...text.matchAll(ROUTINE_SLOT_RE)];
  if (!slots.length) return null;
  const parts: TemplatePart[] = [];
  let end = 0;
  for (const { 0: slot, index } of slots) {
    parts.push({ text: text.slice(end, index), slot: false }, { text: slot, slot: true });
    end = index + slot.length;
  }
  parts.push({ text: text.slice(end), slot: false });
  return parts.filter((part) => part.text !== '');
}

/** Like `routineSlotParts`, for a sent message. Returns null if the message contains pictures or other markup. */
export const templateMessageParts = (text: string): readonly TemplatePart[] | null =>
  /<qel|!\[/.test(text) ? null : routineSlotParts(text.replace(/^\n+|(?<!\n)\n+$/g, ''));

/** The text inside the first slot's brackets, which the composer selects. */
export function firstRoutineSlot(text: string): { start: number; end: number } | null {
  const [slot] = isRoutineChatTemplate(text) ? text.matchAll(ROUTINE_SLOT_RE) : [];
  return slot ? { start: slot.index + 1, end: slot.index + slot[0].length - 1 } : null;
}
