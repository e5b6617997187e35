/*
 * Checks fence detection, the still page, the chart script lookup and the slot pool with small
 * literal inputs. The table of pages compares just what ends up in the body, while the policy test
 * compares positions in the whole document. The pool test is one sequence, in which each
 * expectation rests on the calls before it.
 */
import {
  buildSafeStaticHtmlPreview,
  createSlotPool,
  HIGHCHARTS_CDN_URL,
  hasClosedHtmlFence,
  usesHighchartsCdn,
} from './htmlPreview';

// In the second text, three marks can't close a fence of four. In the third, a finished page is
// followed by one that has only begun, which turns the answer back to false.
test.each([
  ['```html\n<p>\n```', true],
  ['````html\n<p>\n```', false],
  ['```html\n<p>\n```\n~~~HTML x\n<p>', false],
  ['```js\n```', false],
])('a finished page in %j: %s', (text, closed) => {
  expect(hasClosedHtmlFence(text)).toBe(closed);
});

const bodyOf = (html: string) => /<body>(.*)<\/body>/s.exec(buildSafeStaticHtmlPreview(html))?.[1];

test.each([
  ['a fragment', '<a href="x">a</a><script>b</script>', '<a>a</a>'],
  [
    'a page',
    '<html><head><title>t</title></head><body class="x"><p ONCLICK=go()>a</p></body></html>',
    '<p>a</p>',
  ],
  ['a script without end', 'a<script src=x>b', 'ab'],
  ['mixed frames', 'a<iframe src="x">b</object>c', 'ac'],
  [
    'what asks or leads away',
    '<meta http-equiv="refresh" content="0"><base href=x><input type="file">a',
    'a',
  ],
])('%s as a still page', (_, html, body) => {
  expect(bodyOf(html)).toBe(body);
});

test('its policy stands before everything that a page brings along', () => {
  const page = buildSafeStaticHtmlPreview('<head><style>p{}</style></head><p>');
  // A missing policy would give -1 and pass the comparison below, so this line rules that out
  // first.
  expect(page.indexOf("script-src 'none'")).toBeGreaterThan(0);
  expect(page.indexOf("script-src 'none'")).toBeLessThan(page.indexOf('<style>p{}'));
});

test('pages draw charts with our copy of the script', () => {
  expect(usesHighchartsCdn('<script src="https://code.highcharts.com/12.4.0/highcharts.js"></script>')).toBe(
    true,
  );
  expect(usesHighchartsCdn(`<p>${HIGHCHARTS_CDN_URL}</p>`)).toBe(false);
});

test('a slot that is given back goes to whoever waits longest', () => {
  const pool = createSlotPool(2);
  expect([pool.acquire(), pool.acquire(), pool.acquire()]).toEqual([true, true, false]);
  const called: string[] = [];
  // `wait` returns its own cancel function, which is called at once here, so 'gone' must not get
  // the slot.
  pool.wait(() => called.push('gone'))();
  pool.wait(() => called.push('first'));
  pool.release();
  // The count stays at 2 because the slot changes hands. Only the next release, with nobody
  // waiting, brings it down to 1.
  expect([called, pool.liveCount()]).toEqual([['first'], 2]);
  pool.release();
  expect(pool.acquire()).toBe(true);
});
