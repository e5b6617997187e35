/*
 * Checks that giving back undoes spending exactly when a cost of 120 empties the allowance of 100
 * and takes 20 extra.
 */
import { newAccount } from '../account/newAccount';
import { giveBack, newCredits, spend } from './credits';

test('a gift taken back returns to where it came from', () => {
  const credits = { ...newCredits(newAccount({})), extra: 40 };
  const before = structuredClone(credits);
  const ofExtra = spend(credits, 120);
  expect(credits).toMatchObject({ allowance: { used: 100 }, extra: 20 });
  giveBack(credits, 120, ofExtra);
  expect(credits).toEqual(before);
});
