import { join } from 'node:path';
import { Worker } from 'node:worker_threads';
import { liveService } from '../liveService';
import { type Phone, startPhone } from './startPhone';

const MOST_SHOWN = 40;
const ALIVE_MS = 1000;

/** Ends the test's process when the app's scripts are in an endless loop. */
function endWhenHanging() {
  const watchdog = new Worker(join(__dirname, 'watchdog.js'));
  const tellAlive = () => watchdog.postMessage(expect.getState().currentTestName ?? 'the start of the app');
  const telling = setInterval(tellAlive, ALIVE_MS);
  beforeEach(tellAlive);
  afterAll(async () => {
    clearInterval(telling);
    await watchdog.terminate();
  });
}

/**
 * A phone for the tests of a file, with a service of its own. Whatever a phone would refuse fails the current
 * test.
 */
export function onPhone(account?: string) {
  endWhenHanging();
  const service = liveService();
  let phone: Phone | undefined;

  const noFaults = () => {
    const faults = phone?.native().takeFaults() ?? [];
    if (!faults.length) return;
    const shown = phone?.shown().slice(0, MOST_SHOWN).join(' | ');
    const told = faults.map(({ kind, text }) => `[${kind}] ${text}`);
    throw new Error(`A phone would not take this:\n${told.join('\n\n')}\n\nOn its screen: ${shown}`);
  };

  beforeAll(async () => {
    await service.dev('news', { on: false });
    phone = startPhone(service.origins());
    await phone.signIn(account);
  });
  afterEach(() => {
    phone?.forgetAnswers();
    noFaults();
  });
  afterAll(() => phone?.turnOff());

  return {
    service,
    get phone() {
      if (!phone) throw new Error('The phone starts with the first test.');
      return phone;
    },
  };
}
