import { inlineCopy, inlineFmt } from './inlineCopy';
import { applyLanguage } from './translation';

jest.mock('./textsOf', () => {
  const phrases: Record<string, Record<string, string>> = {
    ja: { Save: '保存', Later: '', 'This reply · {{0}} {{1}}': '{{1}}{{0}} {n}' },
    ko: { Save: '저장' },
  };
  return { textsOf: (language: string) => ({ phrases: phrases[language] ?? null }), loadTexts: () => null };
});

afterEach(() => applyLanguage('en'));

test('`en` returns the texts in the current language, translated once', () => {
  const sizeOf = (size: number) => `${size} MB`;
  const english = {
    save: 'Save',
    later: 'Later',
    list: ['Save', 'Open'],
    most: 3,
    sizeOf,
    constructor: 'Save',
  };
  const table = { en: english, 'zh-CN': { save: '保存' }, code: 'Save' };

  expect(inlineCopy(table)).toBe(table);
  expect(table.en).toBe(english);

  applyLanguage('ja');
  const japanese = table.en;
  expect({ ...table }).toEqual({
    en: { save: '保存', later: 'Later', list: ['保存', 'Open'], most: 3, sizeOf, constructor: '保存' },
    'zh-CN': { save: '保存' },
    code: 'Save',
  });
  applyLanguage('ko');
  expect(table.en.save).toBe('저장');
  applyLanguage('ja');
  expect(table.en).toBe(japanese);
  applyLanguage('zh-TW');
  expect(table.en).toBe(english);
});

test('a translation may change the order of the values', () => {
  const phrase = 'This reply · {{0}} {{1}}';
  expect(inlineFmt(phrase, [3, '$&'])).toBe('This reply · 3 $&');
  applyLanguage('ja');
  expect(inlineFmt(phrase, [3, '{{0}}'])).toBe('{{0}}3 {n}');
});
