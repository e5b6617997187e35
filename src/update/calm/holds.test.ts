import { currentDrafts, holdUpdate, registerUpdateDraft, updateHeld } from './holds';

test('a recording or an unsent text holds the update back', () => {
  expect(updateHeld()).toBe(false);
  holdUpdate('chat:1', true);
  expect(updateHeld()).toBe(true);
  holdUpdate('chat:1', false);

  const leave = registerUpdateDraft('chat:1', () => ({ chat: '1', text: '  ' }));
  registerUpdateDraft('chat:2', () => {
    throw new Error('Gone');
  });
  expect(updateHeld()).toBe(false);

  registerUpdateDraft('chat:1', () => ({ chat: '1', text: ' a' }));
  // The first composer is gone already.
  leave();
  expect(updateHeld()).toBe(true);
  expect([...currentDrafts()]).toEqual([['1', ' a']]);
});
