import { faultsOf } from '@test/faultsOf';
import { currentDrafts, holdUpdate, registerUpdateDraft, updateHeld } from './holds';

test('holds and unsent texts prevent an update', async () => {
  expect(updateHeld()).toBe(false);
  holdUpdate('chat:1', true);
  expect(updateHeld()).toBe(true);
  holdUpdate('chat:1', false);

  const leave = registerUpdateDraft('chat:1', () => ({ chat: '1', text: '  ' }));
  expect(updateHeld()).toBe(false);

  registerUpdateDraft('chat:1', () => ({ chat: '1', text: ' a' }));
  // A newer composer has replaced the first, so unregistering the first changes nothing.
  leave();
  expect(updateHeld()).toBe(true);

  registerUpdateDraft('chat:0', () => {
    throw new Error('Gone');
  });
  registerUpdateDraft('chat:2', () => ({ chat: '2', text: 'b' }));
  const faults = await faultsOf(() =>
    expect([...currentDrafts()]).toEqual([
      ['1', ' a'],
      ['2', 'b'],
    ]),
  );
  expect(faults).toHaveLength(1);
});
