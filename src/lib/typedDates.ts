const iso = (year = '', month = '', day = '') =>
  [year, month.padStart(2, '0'), day.padStart(2, '0')].join('-');

/**
 * "2026/3/5", "2026年3月5日" and "5.3.2026" as "2026-03-05". What follows stays, and so does "3/5/2026": nobody knows
 * which of the two is the day.
 */
export const typedDate = (text: string): string =>
  text
    .normalize('NFKC')
    .trim()
    .replace(/^(\d{4})[-/.年](\d{1,2})[-/.月](\d{1,2})(?!\d)日?/, (_, year, month, day) =>
      iso(year, month, day),
    )
    .replace(/^(\d{1,2})\. ?(\d{1,2})\. ?(\d{4})(?!\d)/, (_, day, month, year) => iso(year, month, day));

/** "9:30 PM", "9pm" and "21.30" as "21:30" and "21:00". */
export function typedClock(text: string): string {
  const clock = text.normalize('NFKC').trim();
  const [, hour, minute = '00', half] = /^(\d{1,2})(?:[:.](\d\d))?\s*(?:([ap])\.?m\.?)?$/i.exec(clock) ?? [];
  if (!hour || (half && !(Number(hour) >= 1 && Number(hour) <= 12))) return clock;
  const hours = half ? (Number(hour) % 12) + (half.toLowerCase() === 'p' ? 12 : 0) : hour;
  return `${String(hours).padStart(2, '0')}:${minute}`;
}
