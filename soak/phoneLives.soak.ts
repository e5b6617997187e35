/*
 * Drives the phone app through 60 random acts per trial, while calls to its native modules start
 * to go wrong. Acts and troubles are drawn from one seeded sequence. Each act returns a short
 * description, which is handed to `did` and awaited before the next act is drawn.
 */
import type { Soak } from '../scripts/soak';
import { CONVERSATIONS, OTHER_SCREENS } from '../test/phone/addresses';
import type { Phone } from '../test/phone/startPhone';
import { randomNumbers } from '../test/randomNumbers';
import type { Random } from './life';
import { harmlessControls, onWatchedPhone } from './watchedPhone';

const ADDRESSES = [...CONVERSATIONS, ...OTHER_SCREENS];
const MOST_ACTS = 60;
const TROUBLES = ['late', 'refused', 'never'] as const;
/** Without these modules there is no app; their failures have trials of their own. */
const VITAL =
  /SplashScreen|ServerRegistration|Fetch|FileSystem|SecureStore|AsyncStorage|Font|Asset|NetInfo|IntentAndroid/;

const TEXTS = ['Lisbon', 'demo cards', '', '港口 🚢', 'https://harbour.example.com', 'a'.repeat(3000)];

function actsOf(phone: Phone, random: Random) {
  // An empty list gives undefined, so an act with nothing to press or fill in does nothing but
  // still returns its description.
  const oneOf = <Item>(items: readonly Item[]) => items[random(items.length)];
  const press = () => {
    const name = oneOf(harmlessControls(phone));
    if (name !== undefined) phone.tap(name);
    return `press "${name?.slice(0, 40)}"`;
  };
  const open = () => {
    const address = oneOf(ADDRESSES) ?? '/';
    phone.open(address);
    return `open ${address}`;
  };
  const write = () => {
    const [name, text] = [oneOf(phone.fields()), oneOf(TEXTS) ?? ''];
    if (name !== undefined) phone.write(name, text);
    return `write "${text.slice(0, 20)}" into "${name}"`;
  };
  const goBack = () => {
    phone.goBack();
    return 'back';
  };
  const turn = () => {
    const isUpright = random(2) > 0;
    phone.native().turn(isUpright);
    return isUpright ? 'hold it upright' : 'hold it on its side';
  };
  const leave = () => {
    phone.native().appState('background');
    phone.native().appState('active');
    return 'leave and come back';
  };
  const restart = () => {
    phone.restart();
    return 'end the app, and open it';
  };
  // Repeats are weights: of 15 entries 7 press, 2 open, 2 write, and the other four acts come once
  // each.
  return [
    press,
    press,
    press,
    press,
    press,
    press,
    press,
    open,
    open,
    write,
    write,
    goBack,
    turn,
    leave,
    restart,
  ];
}

/** Presses and types at random while answers of the system come late, never, or as refusals. */
const soak: Soak = {
  name: 'phones',
  trials: 40,
  async trial(seed) {
    const random = randomNumbers(seed);
    // Stays true until the phone is handed over, so that its first start meets no trouble; a later
    // `restart` can.
    let isWell = true;
    // After the start, a call to a module outside `VITAL` goes wrong when `random(4)` is 0, about
    // one time in four.
    const troubleOf = (name: string) =>
      isWell || VITAL.test(name) || random(4) ? null : (TROUBLES[random(TROUBLES.length)] ?? null);
    await onWatchedPhone({ troubleOf }, async (phone, did) => {
      isWell = false;
      const acts = actsOf(phone, random);
      for (let left = MOST_ACTS; left > 0; left -= 1) await did(acts[random(acts.length)]?.() ?? '');
    });
  },
};

export default soak;
