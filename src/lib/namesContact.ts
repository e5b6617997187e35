import { asItLooks, STROKES } from './lookAlikes';

/** Letters pass for some digits. Signs between them, and those that box them in, change nothing. */
const NUMBER = new RegExp(`(\\+\\P{L}?)?(?:[\\p{N}oil${STROKES}][^\\p{L}\\p{N}${STROKES}]*)+`, 'gu');
const MAIL = /[\p{L}\p{N}_.+-]\s*@\s*[^\s@]+?\s*[.。]\s*\p{L}{2}/u;

const WHOLE_NUMBER = 5;
const NUMBER_WITH_PLUS = 7;
/** Beside a name, eight digits may be a birthday. */
const NUMBER_AMONG_WORDS = 9;

/** Whether a name says under which number or mail address somebody can be reached. */
export function namesContact(name: string): boolean {
  const seen = asItLooks(name);
  if (MAIL.test(seen)) return true;
  const isAlone = !/\p{L}/u.test(seen.replace(NUMBER, ''));
  return [...seen.matchAll(NUMBER)].some(([number, plus]) => {
    const digits = number.match(/\p{N}/gu)?.length ?? 0;
    return digits >= (isAlone ? WHOLE_NUMBER : plus ? NUMBER_WITH_PLUS : NUMBER_AMONG_WORDS);
  });
}
