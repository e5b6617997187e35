import prepare from '../test/phone/prepare';
import { type Phone, startPhone } from '../test/phone/startPhone';
import { startSoakService } from './soakService';

let preparing: Promise<void> | undefined;

type Options = Parameters<typeof startPhone>[1];
/** Records an act; throws if a real phone would have refused it. */
type Did = (what: string) => Promise<void>;

/** Uses the app, signed in, on a phone and with a service of its own. */
export async function onWatchedPhone(options: Options, use: (phone: Phone, did: Did) => Promise<void>) {
  preparing ??= prepare();
  await preparing;
  const service = await startSoakService(6000);
  const phone = startPhone(service, options);
  const story: string[] = [];
  const unheard: unknown[] = [];
  const note = (error: unknown) => void unheard.push(error);
  process.on('unhandledRejection', note);

  const did: Did = async (what) => {
    story.push(what);
    await phone.settled();
    const faults = [
      ...phone
        .native()
        .takeFaults()
        .map(({ kind, text }) => `[${kind}] ${text}`),
      ...unheard
        .splice(0)
        .map((error) => `[nobody heard] ${error instanceof Error ? error.stack : String(error)}`),
      ...(phone.shown().includes('Password Login') ? ['[signed out]'] : []),
    ];
    if (faults.length) throw new Error([...story, ...faults].join('\n'));
  };

  try {
    await service.dev('news', { on: false });
    await phone.signIn();
    await did('sign in');
    await use(phone, did);
  } finally {
    process.off('unhandledRejection', note);
    phone.turnOff();
    await service.close();
  }
}

/** Buttons that would end the session. */
const ENDS = /^(Sign out|Log out|Delete account|Switch account|Forgot your password)/i;
export const harmlessControls = (phone: Phone) => phone.controls().filter((name) => name && !ENDS.test(name));
