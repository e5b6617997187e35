/*
 * Checks against a test service that adding a card whose answer gets lost neither fails nor stores
 * it twice.
 */
import { startClient } from '@test/accountClient';
import { liveService } from '@test/liveService';
import { readAutofill } from './savedRecords';

const service = liveService();

test('a new card is there once, also when only its answer was lost', async () => {
  const { api, session } = await startClient(service.origins().international, undefined, { follows: false });
  const { addSaved }: typeof import('./addSaved') = require('./addSaved');
  const ownerId = session.getUserId() ?? '';
  const cards = async () => readAutofill(await api.getBrowserAutofill({ ownerId }))?.card ?? [];
  // Taken before adding, as addSaved needs the earlier list to tell which card is new.
  const known = await cards();
  const values = { 'cc-number': '5555 5555 5555 4444', 'cc-exp': '01/49' };
  const add = () => addSaved({ ownerId, part: 'card', values, entry: {}, known });

  await service.fail({ path: '/browser/autofill', method: 'PUT', drop: true });
  // Here nothing was stored, so the error must reach the caller and the list must stay as it was.
  await expect(add()).rejects.toThrow();
  expect(await cards()).toEqual(known);

  await service.fail({ path: '/browser/autofill', method: 'PUT', drop: 5 });
  // This time the card did reach the list, so the call must succeed although its answer was
  // dropped.
  await add();
  expect(await cards()).toHaveLength(known.length + 1);
});
