/*
 * Checks how choices travel between memory and the key-value storage, comparing the exact stored
 * text. The storage is reset before each test, but the selections in memory live as long as the
 * module, so tests use ids of their own. Writes run in a queue, so a test waits for it before it
 * looks at the stored text.
 */
import { resetKeyValueStorage, storedTexts } from '../../../test/platform/storage/keyValueStorage';
import {
  adoptDraftSelection,
  chooseCloudSelection,
  clearLocalDeviceSelections,
  forgetDeviceSelections,
  keepUnsavedComputers,
  localDeviceSelectionOf,
  newDraftKey,
  openLocalDeviceSelection,
  renameDeviceSelections,
  setLocalDeviceSelection,
} from './localDeviceSelection';

const MAC = { device_id: 'mac', name: 'Mac' };
const PC = { device_id: 'pc', name: 'PC' };
/**
 * Spells out the key prefix, because choices already stored on devices would no longer be found if
 * it changed.
 */
const storedChoice = (id: string) => storedTexts()[`duriv-local-device:${id}`];
/** Storage calls are queued, so this resolves after all earlier ones. */
const whenStored = () => openLocalDeviceSelection(`none-${Math.random()}`);

beforeEach(() => resetKeyValueStorage());

test('of several quick choices the last one is stored, and no choice removes the entry', async () => {
  setLocalDeviceSelection('quick', MAC);
  chooseCloudSelection('quick');
  setLocalDeviceSelection('quick', PC);
  expect(localDeviceSelectionOf('quick')).toMatchObject({ device: PC, changed: true });
  await whenStored();
  expect(storedChoice('quick')).toBe('{"device_id":"pc","name":"PC"}');
  // Null leaves no device, no cloud choice and nothing unsaved, so the entry is removed rather
  // than written as an empty object.
  setLocalDeviceSelection('quick', null);
  await whenStored();
  expect(storedChoice('quick')).toBeUndefined();
});

test('removing the chosen computer keeps the choice of the cloud computer', async () => {
  chooseCloudSelection('cloud');
  // Does nothing, since null only clears a computer and the explicit cloud choice is kept.
  setLocalDeviceSelection('cloud', null);
  await whenStored();
  expect(storedChoice('cloud')).toBe('{"cloud":true}');
});

test.each([
  ['{"device_id":"mac","name":"Mac"}', { device: MAC }],
  ['{"cloud":true}', { device: null, cloud: true }],
  ['{"device_id":"","name":"Mac"}', { device: null }],
  ['{"cloud":"yes"}', { device: null }],
  ['{"device', { device: null }],
])('stored text %s', async (text, choice) => {
  const id = `read ${text}`;
  resetKeyValueStorage({ [`duriv-local-device:${id}`]: text });
  await openLocalDeviceSelection(id);
  // `changed` must be absent: a choice read from the storage isn't one that the user has made
  // since the app started.
  expect(localDeviceSelectionOf(id)).toEqual({ ready: true, ...choice });
});

test('a choice for a new chat moves to its conversation; without one, the stored choice stays', async () => {
  resetKeyValueStorage({ 'duriv-local-device:main': '{"device_id":"mac","name":"Mac"}' });
  const [touched, untouched] = [newDraftKey(), newDraftKey()];
  await openLocalDeviceSelection(untouched);
  // The untouched draft has neither `changed` nor `unsaved`, so nothing is written over the stored
  // Mac, and opening `main` still reads it.
  adoptDraftSelection(untouched, 'main');
  await openLocalDeviceSelection('main');
  expect(localDeviceSelectionOf('main').device).toEqual(MAC);

  keepUnsavedComputers(touched, { allowed: ['pc'], cloud: false });
  // Choosing a computer carries the unsaved list along, so both end up in one stored entry.
  setLocalDeviceSelection(touched, PC);
  adoptDraftSelection(touched, 'new');
  await whenStored();
  expect(storedChoice('new')).toBe(
    '{"device_id":"pc","name":"PC","unsaved":{"allowed":["pc"],"cloud":false}}',
  );
});

test('renaming or removing a computer changes the choices of all chats, also of one that is loading', async () => {
  resetKeyValueStorage({
    'duriv-local-device:one': '{"device_id":"mac","name":"Mac"}',
    'duriv-local-device:two': '{"device_id":"pc","name":"PC"}',
    'duriv-local-device:three': 'broken',
  });
  const reading = openLocalDeviceSelection('one');
  // Starts while the read is pending. The read then notices that the bulk counter has moved and
  // reads again, behind the queued rename, so it gets the new name.
  void renameDeviceSelections('mac', 'Studio');
  await reading;
  expect(localDeviceSelectionOf('one').device?.name).toBe('Studio');
  await forgetDeviceSelections('pc');
  // Without its computer, `two` has nothing left to store. The unreadable `three` isn't changed by
  // the edit, so its text isn't rewritten.
  expect([storedChoice('one'), storedChoice('two'), storedChoice('three')]).toEqual([
    '{"device_id":"mac","name":"Studio"}',
    undefined,
    'broken',
  ]);
});

test('signing out deletes all choices, also those that are being loaded or stored', async () => {
  resetKeyValueStorage({ 'duriv-local-device:old': '{"device_id":"mac","name":"Mac"}' });
  const reading = openLocalDeviceSelection('old');
  setLocalDeviceSelection('open', MAC);
  // The write for `open` is queued before the removal, so the removal also covers it. The outdated
  // read of `old` is repeated and finds nothing.
  await Promise.all([clearLocalDeviceSelections(), reading]);
  expect(storedTexts()).toEqual({});
  expect(localDeviceSelectionOf('old').device).toBeNull();
  expect(localDeviceSelectionOf('open').device).toBeNull();
});
