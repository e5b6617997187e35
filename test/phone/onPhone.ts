import { liveService } from '../liveService';
import { type Phone, startPhone } from './startPhone';

const MOST_SHOWN = 40;

/**
 * A phone for the tests of a file, with a service of its own. What it would refuse fails the test that led to it, or
 * the first one. */
export function onPhone(account?: string) {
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
  afterEach(noFaults);
  afterAll(() => phone?.turnOff());

  return {
    service,
    get phone() {
      if (!phone) throw new Error('The phone starts with the first test.');
      return phone;
    },
  };
}
