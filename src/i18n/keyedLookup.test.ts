import { lookUp, type TextTable } from './keyedLookup';
import type { UiLanguage } from './languages';

const english: TextTable = {
  chat: {
    found: 'Searched files once',
    found_plural: 'Searched files {{count}} times',
    hello: 'Hello {{name}}, {{name}}',
    left: '{n} left of {{total}}',
    group: { deep: 'Deep' },
  },
};

const lookUpIn =
  (language: UiLanguage, table: TextTable) => (path: string, values?: Record<string, number>) =>
    lookUp(
      [
        { language, table },
        { language: 'en', table: english },
      ],
      path,
      values,
    );

test.each<[UiLanguage, TextTable, number, string]>([
  ['en', {}, 1, 'Searched files once'],
  ['en', {}, 0, 'Searched files 0 times'],
  ['es', { chat: { found: 'uno', found_plural: '{{count}} veces' } }, 0, '0 veces'],
  ['pt-BR', { chat: { found: 'um', found_plural: '{{count}} vezes' } }, 0, 'um'],
  ['pt-BR', { chat: { found: 'um', found_plural: '{{count}} vezes' } }, 0.5, 'um'],
  ['pt-BR', { chat: { found: 'um', found_plural: '{{count}} vezes' } }, 2, '2 vezes'],
  ['zh-CN', { chat: { found: '{{count}} 次', found_plural: '错' } }, 5, '5 次'],
  ['es', { chat: { found: 'uno', found_plural: '{{count}} veces' } }, 12_000, '12.000 veces'],
  ['ko', { chat: {} }, 3, 'Searched files 3 times'],
])('plural form in %s of %j for %d', (language, table, count, expected) => {
  expect(lookUpIn(language, table)('chat.found', { count })).toBe(expected);
});

test.each([
  ['chat.group.deep', 'Deep'],
  ['chat.missing', 'chat.missing'],
  ['chat.group', 'chat.group'],
  ['chat.constructor.name', 'chat.constructor.name'],
])('%s reads %j', (path, expected) => {
  expect(lookUpIn('es', { chat: { hello: 'Hola' } })(path)).toBe(expected);
});

test('placeholders inside values stay as they are', () => {
  const sources = [{ language: 'en' as const, table: english }];
  expect(lookUp(sources, 'chat.hello', { name: '$& <b> {{total}}' })).toBe(
    'Hello $& <b> {{total}}, $& <b> {{total}}',
  );
  expect(lookUp(sources, 'chat.left', { total: 5 })).toBe('{n} left of 5');
  expect(lookUp(sources, 'chat.status_new', { defaultValue: 'New' })).toBe('New');
});
