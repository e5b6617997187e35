/*
 * Feeds small pieces of HTML through the rewriting and compares the whole text that comes out, so
 * what must stay untouched is checked as strictly as what must change. The first table mixes
 * scripts that lead the page on with ones that only look as if they did. The second is about
 * scripts with a variable, parameter or field of that name, and the last test about code in
 * attributes. No script is run here: only its text is looked at.
 */
import { knowingItsPlace } from './placeOfPage';

/**
 * Shortens the result only, after the rewriting. A call such as `window.placeIn(w)` isn't
 * shortened, so it stands in full wherever the owner shows only at run time.
 */
const led = (html: string) => knowingItsPlace(html).replaceAll('window.placeOfPage', 'HERE');

test.each([
  ['window.location = "a.html"', 'HERE = "a.html"'],
  ['if (document.location.search) location.reload()', 'if (HERE.search) HERE.reload()'],
  ['location.replace(next)', 'HERE.replace(next)'],
  ['function go(u){ location = u }', 'function go(u){ HERE = u }'],
  [
    'location="https://a.example"; if (self.location == u) self.location = u',
    'HERE="https://a.example"; if (self.location == u) HERE = u',
  ],
  [
    '(function (w) { w.location.href = u })(window); globalThis.location.href = document.defaultView.location',
    '(function (w) { window.placeIn(w).href = u })(window); HERE.href = HERE',
  ],
  // Those of cities.
  [
    'location.replace(/,.*/, "") + location.search(/ /)',
    'location.replace(/,.*/, "") + location.search(/ /)',
  ],
  ['weather.location.host + myLocation.href', 'weather.location.host + myLocation.href'],
  [
    '<City onClick={() => go()} location="Paris" />; <city-card :location="home">',
    '<City onClick={() => go()} location="Paris" />; <city-card :location="home">',
  ],
  // Not a variable, though it looks like one.
  ["switch (n) { case 1: location = 'a.html' }", "switch (n) { case 1: HERE = 'a.html' }"],
  [
    "go = () => { location = 'a.html'; }; end = () => (location = 'b.html'); say({ location: 1 }, new URL('c', location))",
    "go = () => { HERE = 'a.html'; }; end = () => (HERE = 'b.html'); say({ location: 1 }, new URL('c', location))",
  ],
  // Words of a lesson, beside what runs.
  [
    `say("location.href", \`location.href \${location.href}\`) // location.href`,
    `say("location.href", \`location.href \${HERE.href}\`) // location.href`,
  ],
  [
    `say(/["'/]/g, size / 2, \`\${{ a: '}' }}\`, 'It\\'s', location.href) /* ' */; location.reload()`,
    `say(/["'/]/g, size / 2, \`\${{ a: '}' }}\`, 'It\\'s', HERE.href) /* ' */; HERE.reload()`,
  ],
  // Texts that will run.
  [
    `list.innerHTML = \`<a onclick="show(\${id}); location.href='a.html'">\``,
    `list.innerHTML = \`<a onclick="show(\${id}); HERE.href='a.html'">\``,
  ],
  ['setTimeout("location.reload()", 900)', 'setTimeout("HERE.reload()", 900)'],
  // That of a worker.
  ['postMessage(self.location.href)', 'postMessage(self.location.href)'],
])('a script that says %s', (said, expected) => {
  // The quotes in `type="module"` come before the code, which begins only after the first `>` of a
  // script tag.
  expect(led(`<script type="module">${said}</script>`)).toBe(`<script type="module">${expected}</script>`);
});

// The call added to each script names the window outright. It must be led elsewhere even here,
// since a name of the script's own holds back only the bare `location` or `self.location`.
test.each([
  'const location = useLocation(); say(location.pathname)',
  'places.map((location) => location.href)',
  'places.map(location => location.href)',
  'function show(name, location) { say(location.host) }',
  "const card = ({ title, location = '?' }) => location.search + title",
  "const card = ({ location = '?' }) => location.search",
  "const title = 'x', location = '#3 Lake Road'; say(location.hash)",
  'const { place: location } = party; say(location.host)',
  'let name, /* where */ location; say(location.host)',
  'let location = "/paris.html"',
  "class City extends Place { name = 'a'; tell() { say(this) } location = 'Paris'; }",
  "var self = this; self.location = 'shore'",
  "function t(e){var n=e.id,self=this;self.location='shore'}",
  "each(function (self) { self.location = 'shore' })",
  'const go = (self, to) => { self.location = to }',
])('a script keeps a location of its own: %s', (script) => {
  // Whose it is shows when the script runs.
  const found = led(`<script>${script}; window.location.reload()</script>`);
  // A bare `location` before a dot is wrapped: `say(location.host)` becomes `say(window.placeIn({
  // location }).host)`. Taking the wrapping away must give back the script as it was.
  expect(found.replaceAll('window.placeIn({ location })', 'location')).toBe(
    `<script>${script}; HERE.reload()</script>`,
  );
});

// The colon of `javascript:` must not count as one that gives a variable its name, as in `{ place:
// location }`, or the last link would be left as it is.
test('words on a page stay as they are, and its buttons lead on', () => {
  // The words in `<code>` don't depend on `place`, so they have to come out as they went in.
  const buttons = (place: string) =>
    `<code>location.href</code><a onclick="${place}.href='a.html'">Next</a><a onclick="${place}='b.html'">Last</a><a href="javascript:${place}='c.html'">All</a>`;
  expect(led(buttons('location'))).toBe(buttons('HERE'));
});
