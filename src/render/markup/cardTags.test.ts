/*
 * Feeds tagged text to the card parsers and to the removal of tags, and checks which cards and
 * which words remain. Bodies are JSON from one helper, or raw text where the form of the tag or
 * its surroundings matter.
 */
import { parseBotCards } from './botTags';
import { isHiddenTag } from './cardKinds';
import { parseApps, parseBuild, parseCalendars, parseDeck, parseMaps } from './cardTags';
import { replaceBlocks } from './replyMarkup';

const block = (name: string, ...bodies: object[]) =>
  bodies.map((body) => `<${name}>${JSON.stringify(body)}</${name}>`).join('\n');

test('a reply shows two different places', () => {
  const maps = parseMaps(
    block(
      'qelmap',
      { lat: '31.2', lng: 1 },
      { to: 5 },
      { q: 'A' },
      { name: 'A' },
      { q: 'A', from: 'B' },
      { q: 'C' },
    ),
  );
  // A latitude given as a string yields no place, nor does a body with only a numeric target. The
  // name A repeats the query A, and C would be a third place.
  expect(maps).toEqual([{ q: 'A' }, { q: 'A', from: 'B' }]);
  expect(parseMaps(block('qelmap', { lat: 31.2, lng: 121.5 }))).toHaveLength(1);
});

test('an app that is still being built is no shared app', () => {
  const apps = parseApps(
    block('qelapp', { url: 'a', jobId: '1' }, { url: 'b' }, { url: 'b' }, { url: 'c', token: 't' }),
  );
  // The body with a job is left out, and the repeated address b counts once.
  expect(apps.map(({ url }) => url)).toEqual(['b', 'c']);
});

test('an event that was added and then changed has two cards', () => {
  const event = { id: 7, title: 'Dentist' };
  const changes = block(
    'qelcalendar',
    { event },
    { event },
    { event, action: 'update' },
    { event: { id: 8, title: ' ' } },
  );
  // The second body equals the first and is dropped, the third differs by its action, and a blank
  // title yields no card.
  expect(parseCalendars(changes).map(({ action }) => action)).toEqual([undefined, 'update']);
});

test('only the first deck counts, and a build is named once', () => {
  // A broken first deck yields null even though a valid one follows.
  expect(parseDeck(`<qeldeck>x</qeldeck>${block('qeldeck', { pptx: 'a' })}`)).toBeNull();
  expect(parseDeck(block('qeldeck', { slides: 'a' }))).toBeNull();
  expect(parseDeck(block('qeldeck', { slides: ['a'] }))).toEqual({ slides: ['a'] });
  expect(parseBuild(block('qelbuild', { jobId: '1', status: 'done' }, { jobId: '1' }))).toHaveLength(1);
});

test('bots are named by their tags alone', () => {
  const text = `<qelbot id='a_1'></qelbot><qelbot id = "a_1" ></qelbot ><qelbotgroup id="a_1"></qelbotgroup><qelbot id="a b"></qelbot>`;
  // The second tag differs from the first only in quotes and spaces, so it adds no card, and the
  // space in "a b" makes that id invalid.
  expect(parseBotCards(text)).toEqual([
    { kind: 'bot', id: 'a_1' },
    { kind: 'group', id: 'a_1' },
  ]);
  expect(replaceBlocks(`a ${text}`, isHiddenTag)).toBe('a ');
});

test.each([
  ['in a fence', '```JSON\n<qelskill>{}</qelskill>\n```b', 'b'],
  ['in a fence that is still open', 'a\n```json\n<qelmap>{"q":', 'a\n'],
  ['in a comment', 'a<!-- <qelviz>{}</qelviz> -->b<!-- -->', 'ab<!-- -->'],
  ['unfinished, behind a whole one', 'a<qelmap>{}</qelmap>b<qelapp>{', 'ab'],
  ['of other kinds', '<qelreply>{}</qelreply><QELAPP>{}</QELAPP>', null],
])('cards that stand %s', (_, text, left) => {
  // Null marks a text that must come back unchanged: tag names are matched in lower case only.
  expect(replaceBlocks(text, isHiddenTag, { live: true })).toBe(left ?? text);
});
