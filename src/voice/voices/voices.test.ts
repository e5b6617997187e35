import { ANNA } from '@service/account/seededAccounts';
import { startClient } from '@test/accountClient';
import { liveService } from '@test/liveService';
import { resetKeyValueStorage, storedTexts } from '@test/platform/storage/keyValueStorage';

const service = liveService();
const PREFS = 'qel.voice-call.prefs.v1';
const userId = ANNA;

/** The app on a device, with the newest list of voices. */
async function start(stored: Record<string, string> = {}) {
  resetKeyValueStorage(stored);
  const app = await startClient(service.origins().international, undefined, { follows: false });
  const query: typeof import('./voiceListQuery') = require('./voiceListQuery');
  const { saveVoiceCallVoice }: typeof import('./chosenVoice') = require('./chosenVoice');
  const read = () => query.refreshVoiceCallVoices(userId, 'en');
  return { ...app, read, list: await read(), choose: (voice: string) => saveVoiceCallVoice(userId, voice) };
}
const shown = ({ queryClient }: Awaited<ReturnType<typeof start>>) =>
  queryClient.getQueryData<{ selected: string }>(['voice-call-voices', userId, 'en'])?.selected;

beforeEach(() => service.reset());

test('the newest choice stands, whatever becomes of those before it', async () => {
  const app = await start();
  await service.fail({ path: '/voice-call/voice', delayMs: 200 }, { path: '/voice-call/voice', status: 500 });
  const choices = ['kit', 'rosa', 'jonas'].map(app.choose);
  await new Promise((resolve) => setTimeout(resolve, 20));
  expect(shown(app)).toBe('jonas');
  await Promise.all(choices);
  expect((await app.read()).selected).toBe('jonas');

  await service.fail({ path: '/voice-call/voice', status: 500 });
  await expect(app.choose('mira')).rejects.toMatchObject({ status: 500 });
  expect(shown(app)).toBe('jonas');
});

test.each([
  ['becomes that of the account', 'kit', 0, 'kit', ''],
  ['a preset that the server refuses is forgotten', 'kit', 404, null, ''],
  ['waits while the server is in trouble', 'kit', 503, null, 'kit'],
  ['that is gone is forgotten', 'old', 0, null, ''],
])('a voice that was chosen on this device %s', async (_, voice, status, selected, kept) => {
  if (status) await service.fail({ path: '/voice-call/voice', status });
  const { list } = await start({ [PREFS]: JSON.stringify({ voice, background: false }) });
  expect(list.selected).toBe(selected);
  expect(JSON.parse(storedTexts()[PREFS] ?? '')).toMatchObject({ voice: kept, background: false });
});
