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
const stored = (id: string) => storedTexts()[`duriv-local-device:${id}`];
/** Storage calls are queued, so this resolves after all earlier ones. */
const settled = () => openLocalDeviceSelection(`none-${Math.random()}`);

beforeEach(() => resetKeyValueStorage());

test('the last of quick choices is stored, and an open one is none', async () => {
  setLocalDeviceSelection('quick', MAC);
  chooseCloudSelection('quick');
  setLocalDeviceSelection('quick', PC);
  expect(localDeviceSelectionOf('quick')).toMatchObject({ device: PC, changed: true });
  await settled();
  expect(stored('quick')).toBe('{"device_id":"pc","name":"PC"}');
  setLocalDeviceSelection('quick', null);
  await settled();
  expect(stored('quick')).toBeUndefined();
});

test('dropping the computer leaves the cloud chosen', async () => {
  chooseCloudSelection('cloud');
  setLocalDeviceSelection('cloud', null);
  await settled();
  expect(stored('cloud')).toBe('{"cloud":true}');
});

test.each([
  ['{"device_id":"mac","name":"Mac"}', { device: MAC }],
  ['{"cloud":true}', { device: null, cloud: true }],
  ['{"device_id":"","name":"Mac"}', { device: null }],
  ['{"cloud":"yes"}', { device: null }],
  ['{"device', { device: null }],
])('%s is read back', async (text, choice) => {
  const id = `read ${text}`;
  resetKeyValueStorage({ [`duriv-local-device:${id}`]: text });
  await openLocalDeviceSelection(id);
  expect(localDeviceSelectionOf(id)).toEqual({ ready: true, ...choice });
});

test('what was chosen for a new chat goes along with it, what was not leaves the stored choice', async () => {
  resetKeyValueStorage({ 'duriv-local-device:main': '{"device_id":"mac","name":"Mac"}' });
  const [touched, untouched] = [newDraftKey(), newDraftKey()];
  await openLocalDeviceSelection(untouched);
  adoptDraftSelection(untouched, 'main');
  await openLocalDeviceSelection('main');
  expect(localDeviceSelectionOf('main').device).toEqual(MAC);

  keepUnsavedComputers(touched, { allowed: ['pc'], cloud: false });
  setLocalDeviceSelection(touched, PC);
  adoptDraftSelection(touched, 'new');
  await settled();
  expect(stored('new')).toBe('{"device_id":"pc","name":"PC","unsaved":{"allowed":["pc"],"cloud":false}}');
});

test('a renamed or removed computer is so in all chats, also while they are being read', async () => {
  resetKeyValueStorage({
    'duriv-local-device:one': '{"device_id":"mac","name":"Mac"}',
    'duriv-local-device:two': '{"device_id":"pc","name":"PC"}',
    'duriv-local-device:three': 'broken',
  });
  const reading = openLocalDeviceSelection('one');
  void renameDeviceSelections('mac', 'Studio');
  await reading;
  expect(localDeviceSelectionOf('one').device?.name).toBe('Studio');
  await forgetDeviceSelections('pc');
  expect([stored('one'), stored('two'), stored('three')]).toEqual([
    '{"device_id":"mac","name":"Studio"}',
    undefined,
    'broken',
  ]);
});

test('signing out leaves no choice, whatever is still being read or written', async () => {
  resetKeyValueStorage({ 'duriv-local-device:old': '{"device_id":"mac","name":"Mac"}' });
  const reading = openLocalDeviceSelection('old');
  setLocalDeviceSelection('open', MAC);
  await Promise.all([clearLocalDeviceSelections(), reading]);
  expect(storedTexts()).toEqual({});
  expect(localDeviceSelectionOf('old').device).toBeNull();
  expect(localDeviceSelectionOf('open').device).toBeNull();
});
