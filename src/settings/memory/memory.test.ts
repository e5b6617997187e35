/*
 * Checks the functions behind the memory page without rendering it: how text is split into lines
 * and summed up, how a changed entry is put into the loaded memory, how a draft is merged with
 * newer text, and how the query cache copes with a late answer.
 */
import { QueryClient } from '@tanstack/react-query';
import { t } from '@/i18n/translation';
import { memoryKey, showMemoryChange } from './memoryCache';
import { patchEntry, withLinesFromOthers } from './memoryChanges';
import { entrySummary, type MemoryState, memoryCount, memoryLines } from './memoryRecords';

// A mark goes only where it surely is one. "2) Cake" loses its number, but "1. Mai" is a date and
// "3.5 km" a quantity, so both stay whole. Blank lines, and lines of nothing but a mark,
// disappear.
test.each([
  ['- Tea\n\n2) Cake\n• Jam\n3、Milk\n* Rice', ['Tea', 'Cake', 'Jam', 'Milk', 'Rice']],
  ['1. Mai: Hochzeitstag', ['1. Mai: Hochzeitstag']],
  ['1. Januar: frei\n2. Februar: Oma', ['1. Januar: frei', '2. Februar: Oma']],
  ['Berlin\n1. FC Köln\n3. Oktober: frei', ['Berlin', '1. FC Köln', '3. Oktober: frei']],
  ['3.5 km run\n-5°C\n- 5 eggs\n**Never** late', ['3.5 km run', '-5°C', '5 eggs', '**Never** late']],
  ['1. Berlin\n24. Dezember: Omas Geburtstag', ['1. Berlin', '24. Dezember: Omas Geburtstag']],
  ['--force\n*.ts files\n-€5\n2、3 friends', ['--force', '*.ts files', '-€5', '2、3 friends']],
  ['Born (in\n1984), in Bonn since\n2019.', ['Born (in', '1984), in Bonn since', '2019.']],
  ['-\n*\n\n', []],
])('list marks are removed from lines: %j', (text, lines) => {
  expect(memoryLines({ text })).toEqual(lines);
});

test('an untitled topic is named by its first line, and shows the others below', () => {
  const entry = { id: 'a', title: '', text: 'Plays the cello\nOn Tuesdays\nWith Ben' };
  expect(entrySummary(entry, t).hint).toBe('On Tuesdays · With Ben');
  // The expected "Mar 5" has no year, so the entry must be from the current one. Noon without a
  // time zone is read as local time, which keeps the day the same everywhere.
  const year = new Date().getFullYear();
  // With a single line there is nothing left for the hint, so the date moves there and its own
  // place stays empty.
  expect(entrySummary({ ...entry, text: 'Once', updated_at: `${year}-03-05T12:00:00` }, t)).toEqual({
    hint: 'Mar 5',
    date: '',
  });
});

describe('a changed entry', () => {
  const memory: MemoryState = {
    you: [{ id: 'profile', text: 'Old' }],
    topics: [
      { id: 'a', text: 'A' },
      { id: 'b', text: 'B' },
    ],
  };
  // Lists the texts in the order of the page: about the user first, then topics. A missing list
  // counts as empty.
  const textsIn = ({ you, topics }: MemoryState) =>
    [...(you ?? []), ...(topics ?? [])].map(({ text }) => text);

  // In the first case the replacement has another id than the entry it replaces: "b" must be gone
  // and "c" stand before "a".
  test.each([
    ['comes first', 'b', { id: 'c', text: 'New' }, ['Old', 'New', 'A']],
    ['about the user keeps its place', 'profile', { id: 'profile', text: 'New' }, ['New', 'A', 'B']],
    ['without any text is removed', 'a', null, ['Old', 'B']],
  ])('%s', (_, id, replacement, left) => {
    expect(textsIn(patchEntry(memory, id, replacement))).toEqual(left);
  });

  // `textsIn` doesn't read `facts`, so the untouched "A" must have been carried over into
  // `topics`. Leaving out the replacement removes the entry, like `null`.
  test('leaves the others alone if the server still sends `facts`', () => {
    const older: MemoryState = {
      facts: [
        { id: 'a', fact: 'A' },
        { id: 'b', fact: 'B' },
      ],
    };
    const changed = patchEntry(older, 'b', { id: 'b', text: 'New' });
    expect(textsIn(changed)).toEqual(['New', 'A']);
    expect(memoryCount(patchEntry(changed, 'a'))).toBe(1);
  });
});

/**
 * What the editor started from. Lines found here but not in the draft were removed by the user;
 * lines found only in the newest text came from elsewhere.
 */
const original = { title: 'Tea', text: 'At four\nWith milk' };
// The draft's title is still "Tea", so the newer "Teatime" wins in each case. "No sugar" is in
// neither the original nor the draft, so it is added, without its mark. In the last case 7 + 1 +
// 1995 = 2003 characters are too many, so the draft stands alone and `dropsLines` reports the
// loss.
test.each([
  ['nothing else has changed', 'At five ', 'At four\nWith milk', 'At five ', false],
  ['a line was added elsewhere', 'At five', '- At four\n- With milk\n- No sugar', 'At five\nNo sugar', false],
  ['another device has made the same change', 'At five', 'At five\nWith milk', 'At five', false],
  ['both texts together are too long', 'At five', 'x'.repeat(1995), 'At five', true],
])('an entry is saved together with lines from other devices: %s', (_, text, newest, saved, dropsLines) => {
  const entry = { id: 'a', title: 'Teatime', text: newest };
  expect(withLinesFromOthers({ title: 'Tea', text }, original, entry)).toEqual({
    entry: { title: 'Teatime', text: saved },
    dropsLines,
  });
});

test('an entry about the user is saved without a title, even if the server has one', () => {
  const empty = { title: '', text: '' };
  const newest = { id: 'profile', title: 'Profile', text: '' };
  expect(withLinesFromOthers({ title: '', text: 'Sails' }, empty, newest).entry).toEqual({
    title: '',
    text: 'Sails',
  });
});

// The old answer arrives after the deletion and must not overwrite it. The entry of the project
// "garden" isn't patched but marked as out of date, so that it is loaded again.
test('a request that began before a change does not bring back the old entries', async () => {
  const client = new QueryClient();
  const queryKey = memoryKey('anna', '');
  const before: MemoryState = { topics: [{ id: 'a', text: 'A' }] };
  client.setQueryData(queryKey, before);
  client.setQueryData(memoryKey('anna', 'garden'), before);
  let answer = (_: MemoryState) => {};
  const late = new Promise<MemoryState>((resolve) => {
    answer = resolve;
  });
  // The change may cancel this request, which rejects its promise; the catch keeps that from
  // failing the test.
  const reading = client.fetchQuery({ queryKey, queryFn: () => late }).catch(() => {});

  await showMemoryChange(client, 'anna', '', (memory) => patchEntry(memory, 'a'));
  answer(before);
  await reading;
  expect(client.getQueryData(queryKey)).toMatchObject({ topics: [] });
  expect(client.getQueryState(memoryKey('anna', 'garden'))?.isInvalidated).toBe(true);
  // Drops the cached queries with their clean-up timers, which could otherwise keep the test run
  // alive.
  client.clear();
});
