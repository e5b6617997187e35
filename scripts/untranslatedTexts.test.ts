import { textsBesideScreens } from './untranslatedTexts';

test('only tables with Chinese beside English need more languages', () => {
  const source = `
    const COPY = {
      en: { open: 'Open', 'for all': ['Each', "It's yours"], sign: '·' },
      'zh-CN': { open: '打开' },
    };
    const ALL = { en: 'Whole', 'zh-CN': '全部', ja: '全て' };
  `;
  expect(textsBesideScreens(source, 'Screen.tsx')).toEqual(["'Open'", "'Each'", `"It's yours"`]);
});
