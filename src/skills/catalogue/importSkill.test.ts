/*
 * Runs importSkill against the test service with an answer that comes too late and with one that
 * is dropped, then checks that the returned id belongs to the expected skill in a freshly loaded
 * list.
 */
import { startClient } from '@test/accountClient';
import { fastTime } from '@test/fastTime';
import { liveService } from '@test/liveService';

fastTime();
const service = liveService();

test.each([
  ['takes longer than the request may last', 'slow', []],
  ['loses its response', 'lost', [{ path: '/skills/import', drop: 1 }]],
])('an import that %s still returns its skill', async (_, name, faults) => {
  const { queryClient, session, leave } = await startClient(service.origins().international, undefined, {
    follows: false,
  });
  const { importSkill }: typeof import('./importSkill') = require('./importSkill');
  const { skillListQuery }: typeof import('../skillQueries') = require('../skillQueries');
  const userId = session.getUserId() ?? '';
  // importSkill finds new skills by comparing with the cached list and rethrows the failure when
  // none is cached, so the list must be loaded first.
  await queryClient.fetchQuery(skillListQuery(userId));

  await service.fail(...faults);
  const link = `https://github.com/somebody/${name}`;
  const { id } = await importSkill(queryClient, link, userId, () => true);
  const { skills } = await queryClient.fetchQuery({ ...skillListQuery(userId), staleTime: 0 });
  expect(skills?.find((skill) => skill.id === id)?.name_en).toBe(name);
  leave();
});
