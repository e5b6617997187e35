import { knowingItsPlace } from './placeOfPage';

const led = (html: string) => knowingItsPlace(html).replaceAll('window.placeOfPage', 'HERE');

test.each([
  ['window.location = "a.html"', 'HERE = "a.html"'],
  ['if (document.location.search) location.reload()', 'if (HERE.search) HERE.reload()'],
  ['location.replace(next)', 'HERE.replace(next)'],
  // Those of cities.
  [
    'location.replace(/,.*/, "") + location.search(/ /)',
    'location.replace(/,.*/, "") + location.search(/ /)',
  ],
  ['weather.location.host + myLocation.href', 'weather.location.host + myLocation.href'],
])('a script that says %s', (said, expected) => {
  expect(led(`<script>${said}</script>`)).toBe(`<script>${expected}</script>`);
});

test('words on a page stay as they are, and its buttons lead on', () => {
  const button = (place: string) => `<code>location.href</code><a onclick="${place}.href='a.html'">Next</a>`;
  expect(led(button('location'))).toBe(button('HERE'));
});
