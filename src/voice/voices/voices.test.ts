/*
 * Runs the voice code against a live test service and checks choosing, cloning and deleting voices
 * and moving a voice from the device. `start` fills the storage, starts a client and loads the
 * list once. The voice modules are loaded by `require` after the client has started, while their
 * `typeof import` types load nothing. Faults of the service are set up by path before the request
 * that should meet them.
 */
import { ANNA } from '@service/account/seededAccounts';
import { startClient, until } from '@test/accountClient';
import { liveService } from '@test/liveService';
import { writeBase64 } from '@test/platform/files/fileSystem';
import { resetKeyValueStorage, storedTexts } from '@test/platform/storage/keyValueStorage';
import { toBase64 } from '@/lib/base64';

const service = liveService();
const PREFS = 'qel.voice-call.prefs.v1';
const userId = ANNA;

/**
 * The first read happens in here, so a voice stored on the device is already handled when `start`
 * returns.
 */
async function start(stored: Record<string, string> = {}) {
  resetKeyValueStorage(stored);
  const app = await startClient(service.origins().international, undefined, { follows: false });
  const query: typeof import('./voiceListQuery') = require('./voiceListQuery');
  const { saveVoiceCallVoice }: typeof import('./chosenVoice') = require('./chosenVoice');
  const read = () => query.refreshVoiceCallVoices(userId, 'en');
  return { ...app, read, list: await read(), choose: (voice: string) => saveVoiceCallVoice(userId, voice) };
}
/**
 * Reads the cache and not the server, so a test can see what the app shows while a choice is still
 * being saved.
 */
const selectedVoice = ({ queryClient }: Awaited<ReturnType<typeof start>>) =>
  queryClient.getQueryData<{ selected: string }>(['voice-call-voices', userId, 'en'])?.selected;

beforeEach(() => service.reset());

test('the last choice wins, also if earlier ones are slow or fail', async () => {
  const app = await start();
  await service.fail({ path: '/voice-call/voice', delayMs: 200 }, { path: '/voice-call/voice', status: 500 });
  const choices = ['kit', 'rosa', 'jonas'].map(app.choose);
  await until(() => selectedVoice(app) === 'jonas');
  // None of the three may reject, although a 500 is set up for this path: the failure of a choice
  // that was replaced doesn't matter.
  await Promise.all(choices);
  // Loads the list again, so this checks what the account holds and not just the cache.
  expect((await app.read()).selected).toBe('jonas');

  await service.fail({ path: '/voice-call/voice', status: 500 });
  // Here no later choice follows, so the failure does reach the caller, and the cache goes back to
  // the voice before it.
  await expect(app.choose('mira')).rejects.toMatchObject({ status: 500 });
  expect(selectedVoice(app)).toBe('jonas');
});

test('deleting a cloned voice that is already gone succeeds', async () => {
  await start();
  const { removeClone }: typeof import('../picker/cloneChanges') = require('../picker/cloneChanges');
  // There is nothing to compare: the test passes if this doesn't reject for an id that the account
  // doesn't have.
  await removeClone(userId, { id: 'clone:gone', name: '', status: 'ready' });
});

test('a cloned voice whose answer was lost is found instead of made twice', async () => {
  const app = await start();
  const { cloneVoice }: typeof import('../cloning/cloneRequest') = require('../cloning/cloneRequest');
  const { pcm16ToWav }: typeof import('../capture/takeFiles') = require('../capture/takeFiles');
  const uri = 'file:///data/app/cache/take.wav';
  // Six seconds of silence: 16,000 samples a second, 2 bytes each, make 192,000 bytes.
  await writeBase64(uri, toBase64(pcm16ToWav(new Uint8Array(16_000 * 2 * 6), 16_000)));
  app.installAiDataConsentRequester(async () => true);
  const clone = (name: string) => cloneVoice({ uri }, { userId, name, isStillWanted: () => false });

  await service.fail({ path: '/voice-call/clones', method: 'POST', drop: 5 });
  expect((await clone('Mine')).clone?.name).toBe('Mine');
  await service.fail({ path: '/voice-call/clones', method: 'POST', drop: true });
  await expect(clone('Other')).rejects.toThrow();
  // A single 'Mine' shows that the first clone was not made twice, and that the failed 'Other'
  // left nothing behind.
  expect((await app.read()).clones.map(({ name }) => name)).toEqual(['Mine']);
});

// After the name, a row holds the stored voice, the status that saving fails with (0 for no
// failure), the voice then selected in the account and the voice left on the device.
test.each([
  ['becomes that of the account', 'kit', 0, 'kit', ''],
  ['a preset that the server refuses is forgotten', 'kit', 404, null, ''],
  ['waits while the server is in trouble', 'kit', 503, null, 'kit'],
  ['that is gone is forgotten', 'old', 0, null, ''],
])('a voice that was chosen on this device %s', async (_, voice, status, selected, kept) => {
  // Must come before `start`, whose first read already tries to move the voice.
  if (status) await service.fail({ path: '/voice-call/voice', status });
  const { list } = await start({ [PREFS]: JSON.stringify({ voice, background: false }) });
  expect(list.selected).toBe(selected);
  // `background` must keep its value, because emptying the voice may not touch the other
  // preferences.
  expect(JSON.parse(storedTexts()[PREFS] ?? '')).toMatchObject({ voice: kept, background: false });
});
