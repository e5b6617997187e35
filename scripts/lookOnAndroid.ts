import { writeFileSync } from 'node:fs';
import { escapeRegExp } from '../src/lib/escapeRegExp';
import { pause } from '../src/lib/pause';
import { crampedTexts } from '../test/phone/crampedTexts';
import { drawScreen } from '../test/phone/drawScreen';
import { type Phone, startPhone } from '../test/phone/startPhone';
import type { Step } from './look';

export type AndroidLook = {
  pages: readonly { path: string; file: string }[];
  steps: readonly Step[];
  account: string | null;
  scheme: 'light' | 'dark';
  language: string;
};

async function act(phone: Phone, { action, value }: Step) {
  const named = new RegExp(escapeRegExp(value), 'i');
  if (action === 'wait') await phone.sees(named);
  else if (action === 'click') await phone.press(named);
  else if (action === 'type') await phone.type(/./, value);
  else if (action === 'pause') await pause(Number(value));
  else if (value === 'Escape') phone.goBack();
  await phone.settled();
}

/** Draws pages as Android lays them out, on the imitated phone of the tests. Prints texts that lack room. */
export async function lookOnAndroid(
  service: Parameters<typeof startPhone>[0],
  { pages, steps, account, scheme, language }: AndroidLook,
) {
  const phone = startPhone(service, { scheme });
  if (account) await phone.signIn(account);
  phone.storage.secrets.set('duriv.lang.pref', language);
  for (const { path, file } of pages) {
    phone.restart();
    await phone.settled();
    try {
      await phone.open(path);
      for (const step of steps) await act(phone, step);
    } catch (error) {
      console.error(`${file}: ${error instanceof Error ? error.message.split('\n')[0] : error}`);
      process.exitCode = 1;
    }
    writeFileSync(file, drawScreen(phone.native().drawn()));
    console.log(file);
    for (const text of crampedTexts(phone.views())) console.error(`${file}: no room for "${text}"`);
  }
  phone.turnOff();
}
