import { otaNotesFor, releaseNotes } from './releaseNotes';

test.each([
  [
    'en',
    { notes_en: 'New:\n• faster\n-sorted\n  \nFixed：\n* no crash\n* no crash' },
    ['faster', 'sorted', 'no crash'],
  ],
  ['zh-CN', { notes_en: 'faster' }, []],
  ['zh-TW', { notes_zh: '更快' }, ['更快']],
  ['pt-BR', { notes_pt: 'mais rápido', notes_en: 'faster' }, ['mais rápido']],
  ['vi', { notes_en: 'faster' }, ['faster']],
  ['en', { notes_version: '2.3.0', notes_en: 'faster' }, []],
] as const)('notes of a build in %s: %j', (language, build, lines) => {
  expect(releaseNotes(build, '2.3.1', language)).toEqual(lines);
});

test('otaNotesFor returns the newest note that is older than the version', () => {
  const notes = [
    { after: '2026-03-01', notesEn: ['March', 7, ' '], notes_en: 'old form' },
    { after: '2026-05-01', notes_en: '- May\n- and more', notesZh: '五月', notesTw: [], level: 'feature' },
    { after: '2026-05-01', notesEn: 'too late' },
    { after: 'soon', notesEn: 'never' },
  ];
  const noteOf = (day: string, language: 'en' | 'zh-TW' = 'en') =>
    otaNotesFor({ ota: { notes } }, new Date(day), language);
  expect(noteOf('2026-02-28')).toBeNull();
  expect(noteOf('2026-04-15')).toMatchObject({ lines: ['March'], level: 'fix', prompt: '' });
  expect(noteOf('2026-06-01')).toMatchObject({ lines: ['May', 'and more'], level: 'feature' });
  expect(noteOf('2026-06-01', 'zh-TW')?.lines).toEqual(['五月']);
  expect(noteOf('whenever')).toBeNull();
});
