import { inlineText } from '@/i18n/inlineCopy';
import { copyLang, type UiLanguage } from '@/i18n/languages';

/** A placeholder of the template, such as "【task】". */
export const ROUTINE_SLOT_RE = /【[^【】\n]*】/g;

const ENGLISH = 'Create a scheduled task: every 【interval】, do 【task】';
const CHINESE = {
  'zh-CN': '我要创建一个定时任务，每【时间间隔】执行【具体任务】',
  'zh-TW': '我要建立一個定時任務，每【時間間隔】執行【具體任務】',
} as const;

export function routineChatTemplate(language: UiLanguage): string {
  const written = copyLang(language);
  return written === 'en' ? inlineText(ENGLISH) : CHINESE[written];
}

const leadOf = (template: string) => template.split('【')[0] ?? '';

export function isRoutineChatTemplate(text: string): boolean {
  const start = text.trimStart();
  const leads = [...Object.values(CHINESE), inlineText(ENGLISH)].map(leadOf);
  return leads.some((lead) => lead !== '' && start.startsWith(lead));
}

export type TemplatePart = { text: string; slot: boolean };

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

export function firstRoutineSlot(text: string): { start: number; end: number } | null {
  const [slot] = isRoutineChatTemplate(text) ? text.matchAll(ROUTINE_SLOT_RE) : [];
  return slot ? { start: slot.index + 1, end: slot.index + slot[0].length - 1 } : null;
}
