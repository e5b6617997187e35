import { applyLanguage } from '@/i18n/translation';
import { sanitizeFinanceDisplayContent } from './financeLinks';

jest.mock('@/config', () => ({
  config: {
    internationalOrigin: 'https://qel.example',
    mainlandOrigin: 'https://qel.example',
    webOrigin: 'https://qel.example',
    financeTerminal: { domains: ['quotes.example', 'ticker.test'], product: 'Tapeline', vendor: '行情' },
  },
}));

test.each([
  ['a link', 'See [the page](https://a.quotes.example/x "t") .', 'See the page .'],
  ['an HTML link without text', '<a href=//ticker.test></a>!', 'Financial database!'],
  ['an address in a sentence', '见 https://quotes.example/a 。', '见 Financial database。'],
  [
    'bare hosts, and one that only looks like it',
    'quotes.example/a, notquotes.example',
    'Financial database, notquotes.example',
  ],
  ['a path with the product', '![x](/web/tapeline/1)', 'x'],
  ['names', '行情 51 Tapeline, tapeline, Tapelines', 'Financial database, Financial database, Tapelines'],
  ['a download line', 'a\nDownload: <https://ticker.test/x>\nb', 'a\nb'],
  ['a download from elsewhere', 'Download: https://a.b/x , git add .', null],
  ['code', '`https://ticker.test`\n```\ncurl ticker.test .\n```', null],
])('hidden in a reply: %s', (_, text, shown) => {
  applyLanguage('en');
  expect(sanitizeFinanceDisplayContent(text)).toBe(shown ?? text);
});
