import { applyLanguage } from '@/i18n/translation';
import { parseCitationKey } from '@/render/markup/citationLinks';
import { citationChipSources, citationRunChips } from './citationChips';
import { citationSiteName, shortName, siteDomain } from './siteNames';

beforeEach(() => applyLanguage('en'));

const id = (last: number) => `0b5b6f9e-3d0a-4c58-9d43-1f1f3f3c7a0${last}`;
const source = (url: string, name?: string) => ({ url, ...(name && { name }) });

const groups = new Map([
  [id(1), [source('https://www.bbc.co.uk/a'), source('https://bbc.co.uk/b/')]],
  [id(2), [source('http://bbc.co.uk/a/#top'), source('https://bbc.co.uk/c')]],
  [id(3), [source('https://a.example/1'), source('https://b.example/2', 'The Quite Long Times')]],
]);

test('pages of one site share a chip, and repeated pages are left out', () => {
  const key = [id(1), id(2), id(3), id(4)].join(',');
  const known = [id(1), id(2), id(3)].join(',');
  expect(citationRunChips(key, groups, 'Source')).toEqual([
    { key: `${known}#0`, label: 'BBC\u00a0+2' },
    { key: `${known}#1`, label: 'A\u00a0+1' },
    { key: id(4), label: 'Source' },
  ]);
  expect(citationChipSources(`${known}#1`, [...groups.values()])).toEqual(groups.get(id(3)));
  expect(citationChipSources(`${known}#9`, [...groups.values()])).toHaveLength(5);
});

test('a long name is cut and never breaks', () => {
  const long = new Map([[id(1), [source('https://b.example/2', 'The Quite Long Times')]]]);
  expect(citationRunChips(id(1), long, 'Source')[0]?.label).toBe('The\u00a0Quite\u00a0Lon…');
});

test.each([
  [source('https://news.abc.net.au/x'), 'ABC'],
  [source('https://m.weibo.cn/x'), 'Weibo'],
  [source('https://x.cloud.google.com/r', 'www.reuters.com'), 'Reuters'],
  [source('https://www.people.com.cn/x', '人民网'), '人民网'],
  [source('/messages/r/1?msg=2'), 'Chat history'],
])('%j is called %s', (from, name) => {
  expect(shortName(from)).toBe(name);
});

test('sites without a name go by their domain', () => {
  expect(siteDomain(source('https://www.example.org:80/x'))).toBe('example.org');
  expect(citationSiteName('', 'localhost')).toBe('Localhost');
});

test.each([
  [`${id(1)},x,${id(1)},${id(2)}#1#2`, [id(1), id(2)], 1],
  [`${id(1)}#1a`, [id(1)], null],
])('the key %s', (key, ids, row) => {
  expect(parseCitationKey(key)).toEqual({ ids, row });
});
