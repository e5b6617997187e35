/*
 * Checks how words in several languages become a routine's schedule. The results go through the
 * schedule reader too, so a reading that the service itself would refuse also fails here.
 */
import { askedSchedule, hasSchedule } from './askedSchedule';
import { readSchedule } from './schedule';

const daily = { every: 'day', interval: 1, time: '09:00' };

// The phrases are what follows "every" in a request. Several rows rest on defaults or limits:
// "noche" moves nine o'clock to 21:00, "minute" is raised to an interval of 5, and "minggu" counts
// as a week that starts on Monday.
test.each<[string, object]>([
  ['morning', daily],
  ['intervalo', daily],
  ['Monday and Friday at 6pm', { every: 'week', interval: 1, time: '18:00', weekdays: [1, 5] }],
  ['weekday at 7:30', { every: 'week', interval: 1, time: '07:30', weekdays: [1, 2, 3, 4, 5] }],
  ['2 horas', { every: 'hour', interval: 2 }],
  ['segunda-feira às 8 horas', { every: 'week', interval: 1, time: '08:00', weekdays: [1] }],
  ['mês, no dia 31 às 23h59', { every: 'month', interval: 1, time: '23:59', monthday: 31 }],
  ['3 meses', { every: 'month', interval: 3, time: '09:00', monthday: 1 }],
  ['noche', { ...daily, time: '21:00' }],
  ['매주 월요일 오후 3시 30분', { every: 'week', interval: 1, time: '15:30', weekdays: [1] }],
  ['30분', { every: 'minute', interval: 30 }],
  ['2주', { every: 'week', interval: 2, time: '09:00', weekdays: [1] }],
  ['周一8点', { every: 'week', interval: 1, time: '08:00', weekdays: [1] }],
  ['月15日', { every: 'month', interval: 1, time: '09:00', monthday: 15 }],
  ['2日', { ...daily, interval: 2 }],
  ['毎週水曜日の7時', { every: 'week', interval: 1, time: '07:00', weekdays: [3] }],
  ['minggu', { every: 'week', interval: 1, time: '09:00', weekdays: [1] }],
  ['ngày lúc 6 giờ tối', { ...daily, time: '18:00' }],
  ['minute', { every: 'minute', interval: 5 }],
])('a routine that was asked for runs every %s', (words, expected) => {
  expect(readSchedule(askedSchedule(words))).toEqual({ kind: 'recurring', ...expected });
});

// Each phrase also holds a day word that would count by itself, so these rows show that a
// spelled-out time overrules it.
test.each(['weekday at half past six', 'day at noon', '周五下午三点'])('nobody guesses at %s', (words) => {
  expect(hasSchedule(words)).toBe(false);
});
