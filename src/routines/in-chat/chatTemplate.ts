import { inlineText } from '@/i18n/inlineCopy';
import { copyLang, type UiLanguage } from '@/i18n/languages';

/** A place of the template that the user fills. */
export const ROUTINE_SLOT_RE = /【[^【】\n]*】/g;

const ENGLISH = 'Create a scheduled task: every 【interval】, do 【task】';
const CHINESE = {
  'zh-CN': '我要创建一个定时任务，每【时间间隔】执行【具体任务】',
  'zh-TW': '我要建立一個定時任務，每【時間間隔】執行【具體任務】',
} as const;

/** The request for a routine as a new chat begins with it. */
export function routineChatTemplate(language: UiLanguage): string {
  const written = copyLang(language);
  return written === 'en' ? inlineText(ENGLISH) : CHINESE[written];
}

const leadOf = (template: string) => template.split('【')[0] ?? '';

/** Whether a message was made from the template, in whichever script. */
export function isRoutineChatTemplate(text: string): boolean {
  const start = text.trimStart();
  const leads = [...Object.values(CHINESE), inlineText(ENGLISH)].map(leadOf);
  // A translation may begin with its slot: that tells nothing.
  return leads.some((lead) => lead !== '' && start.startsWith(lead));
}

export type TemplatePart = { text: string; slot: boolean };

/** The message in its parts, slots with their brackets; null for one without slots, or of another kind. */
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

/** The same for a message, unless it holds more than words. */
export const templateMessageParts = (text: string): readonly TemplatePart[] | null =>
  /<qel|!\[/.test(text) ? null : routineSlotParts(text.replace(/^\n+|(?<!\n)\n+$/g, ''));

/** Where the inside of the first slot lies, so that typing fills it. */
export function firstRoutineSlot(text: string): { start: number; end: number } | null {
  const [slot] = isRoutineChatTemplate(text) ? text.matchAll(ROUTINE_SLOT_RE) : [];
  return slot ? { start: slot.index + 1, end: slot.index + slot[0].length - 1 } : null;
}
