import { onPhone } from './onPhone';

const on = onPhone();

/** What opens above a page when something is pressed there. The phone's own button closes it. */
test.each<[string, RegExp, string]>([
  ['/settings', /^Appearance/, 'Dark'],
  ['/settings', /^Language/, '简体中文'],
  ['/memory', /^Reset memory$/, 'Reset all memory?'],
])('%s: %s', async (address, control, seen) => {
  const { phone } = on;
  phone.open(address);
  await phone.press(control);
  await phone.until(() => phone.hasSheet() && phone.onTop().includes(seen), seen);
  await phone.settled();
  phone.goBack();
  await phone.until(() => !phone.hasSheet(), 'the page below');
});
