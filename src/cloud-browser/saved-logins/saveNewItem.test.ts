/*
 * Checks against a test service that saveNewItem reports a real failure but treats a lost answer
 * as success if the card was stored.
 */
import { startClient } from '@test/accountClient';
import { liveService } from '@test/liveService';
import { readAutofill } from './savedRecords';

const service = liveService();

test('a new card is saved once, also if only the answer was lost', async () => {
  const { api, session } = await startClient(service.origins().international, undefined, { follows: false });
  const { saveNewItem }: typeof import('./saveNewItem') = require('./saveNewItem');
  const ownerId = session.getUserId() ?? '';
  const cards = async () => readAutofill(await api.getBrowserAutofill({ ownerId }))?.card ?? [];
  // The list before the card is added; saveNewItem compares against it to recognize the new entry.
  const savedItems = await cards();
  const values = { 'cc-number': '5555 5555 5555 4444', 'cc-exp': '01/49' };
  const add = () => saveNewItem({ ownerId, part: 'card', values, entry: {}, savedItems });

  await service.fail({ path: '/browser/autofill', method: 'PUT', drop: true });
  // Nothing was stored in this case, so the call must reject and the list must be unchanged.
  await expect(add()).rejects.toThrow();
  expect(await cards()).toEqual(savedItems);

  await service.fail({ path: '/browser/autofill', method: 'PUT', drop: 5 });
  // Must resolve even though the answer was dropped, because the new card is found in the list.
  await add();
  expect(await cards()).toHaveLength(savedItems.length + 1);
});
