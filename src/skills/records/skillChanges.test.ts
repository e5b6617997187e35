/*
 * Tests that changes to skills and connectors show in the cached records and are undone when the
 * server refuses. Each test starts from three cached lists for user 'u', queues server answers,
 * calls the app and compares the ids that `skillsInLists` prints. Those ids follow the order in
 * which the records entered the cache: own list, category, search.
 */
import { QueryClient } from '@tanstack/react-query';
import { recordingServer } from '@test/recordingServer';

const server = recordingServer();

let client: QueryClient;
let app: typeof import('./addSkill') &
  typeof import('./ownSkills') &
  typeof import('@/skills/connectors/useConnectorPreferences');
// The modules are loaded again for each test, so no state is left over from the one before.
// `session` has to be required after the reset too, or the user would be signed in to a different
// instance than the one the app modules use.
beforeEach(() => {
  jest.resetModules();
  app = {
    ...require('./addSkill'),
    ...require('./ownSkills'),
    ...require('@/skills/connectors/useConnectorPreferences'),
  };
  const { session }: typeof import('@/api/session/session') = require('@/api/session/session');
  void session.setAuth({ id: 'u' }, 'access', 'refresh');
  client = new QueryClient();
  client.setQueryData(['skills', 'u'], { skills: [{ id: 'a' }] });
  client.setQueryData(['skills-category', 'u', 'x'], { pages: [{ skills: [{ id: 'a' }, { id: 'b' }] }] });
  client.setQueryData(['skills-search', 'u', 'q'], { skills: [{ id: 'b' }] });
});

/** Added skills are in brackets. */
const skillsInLists = () =>
  client
    .getQueryCache()
    .getAll()
    .flatMap(({ state: { data } }) =>
      JSON.stringify(data)
        .match(/\{"id":"\w"[^}]*/g)
        ?.map((one) => (/true/.test(one) ? `[${one[7]}]` : one[7])),
    )
    .filter(Boolean)
    .join(' ');

// Skill b joins the own list behind a and is marked in the category and the search: 'a [b]', 'a
// [b]', '[b]'.
test('adding a skill changes all lists, and is undone if the server refuses', async () => {
  server.answer({ body: { ok: true, installed: true } });
  await app.setSkillAdded(client, 'u', { id: 'b', instructions: 'long' }, true);
  expect(skillsInLists()).toBe('a [b] a [b] [b]');
  expect(client.getQueryData(['skills', 'u'])).not.toHaveProperty('skills.1.instructions');

  // The request succeeds, but `installed: false` contradicts the change, which counts as a
  // refusal.
  server.answer({ body: { ok: true, installed: false } });
  const refused = app.setSkillAdded(client, 'u', { id: 'a' }, true);
  await expect(refused).rejects.toThrow();
  expect(skillsInLists()).toBe('a [b] a [b] [b]');
});

test('adding one skill of a repository adds the whole repository', async () => {
  // This detail record is the fourth in the cache and gives the last '[a]' below.
  client.setQueryData(['skill', 'u', 'a'], { id: 'a' });
  server.answer({ body: { ok: true, installed: true } });
  await app.setSkillAdded(client, 'u', { id: 'p', repo_entry: { id: 'a' } }, true);
  expect(skillsInLists()).toBe('[a] [a] b b [a]');
});

test.each([
  ['now', { body: { ok: true } }],
  ['on another device', { status: 404 }],
])(
  'a skill deleted %s disappears from all lists, and comes back if the server refuses',
  async (_, answer) => {
    // The first call consumes the refusal, the second the answer of the case.
    server.answer({ body: { ok: false } }, answer);
    await expect(app.deleteOwnSkill(client, 'u', 'a')).rejects.toThrow();
    expect(skillsInLists()).toBe('a a b b');
    await app.deleteOwnSkill(client, 'u', 'a');
    expect(skillsInLists()).toBe('b b');
  },
);

test('marking a connector as favorite is undone unless the server confirms it', async () => {
  const key = ['connector', 'u', 'c'] as const;
  client.setQueryData(key, { id: 'c', favorited: false });
  // The first answer has `ok: true` but denies the favorite, so the record must return to its old
  // value.
  server.answer({ body: { ok: true, favorited: false } }, { body: { ok: true, favorited: true } });
  const change = { id: 'c', favorited: true };
  await expect(app.setConnectorFavorite(client, 'u', change)).rejects.toThrow();
  expect(client.getQueryData(key)).toEqual({ id: 'c', favorited: false });
  await app.setConnectorFavorite(client, 'u', change);
  expect(client.getQueryData(key)).toEqual({ id: 'c', favorited: true });
});
