import { pageWithFrame } from '@/platform/pages/lockedWebPage';
import type { MapBody } from '@/render/markup/cardTags';
import { amapLink, googleLink, googleMapPage, mapPlace, mayMapOpen } from './mapLinks';

const linksOf = (body: MapBody) => {
  const place = mapPlace(body);
  return (
    place &&
    [amapLink(place, place.name), googleMapPage(place, 'en'), googleLink(place)].map(decodeURIComponent)
  );
};

test.each<[string, MapBody, string[]]>([
  [
    'a point without a name',
    { lat: 38.7, lng: -9.1 },
    ['/marker?position=-9.1,38.7&', '?q=38.7,-9.1&hl=en&', '/search/?api=1&query=38.7,-9.1'],
  ],
  [
    'a route',
    { to: 'Pier', from: ' Station ', mode: ' Walk ' },
    [
      '/search?keyword=Pier&',
      '?saddr=Station&daddr=Pier&dirflg=w&',
      '/dir/?api=1&destination=Pier&origin=Station',
    ],
  ],
])('%s', (_, body, parts) => {
  expect(linksOf(body)).toEqual(parts.map((part) => expect.stringContaining(part)));
});

test('without a name or coordinates there is no map', () => {
  expect(mapPlace({ lat: 3, q: ' ' })).toBeNull();
});

test("text from a message can't add HTML to the page with the map", () => {
  const place = mapPlace({ q: `"><script>alert('1')</script>` });
  const page = pageWithFrame(place ? `${googleMapPage(place, 'en')}"><script>` : '');
  const outsideQuotes = page.replace(/"[^"]*"/g, '');
  expect(outsideQuotes.match(/<script|<iframe/g)).toEqual(['<iframe']);
  expect(page).toContain('&amp;output=embed&quot;><script>"');
});

test.each([
  ['https://maps.google.com/maps?q=x', false, true],
  ['https://www.google.com/maps', true, false],
  ['https://google.com.example.com/', false, false],
  ['https://google.com@example.com/', false, false],
  ['http://maps.google.com/', false, false],
])('a map may go to %s', (url, isTopFrame, allowed) => {
  expect(mayMapOpen(url, isTopFrame)).toBe(allowed);
});
