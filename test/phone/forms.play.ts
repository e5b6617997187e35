import { SEEDED_PROJECTS } from '@service/projects/seedIds';
import { onPhone } from './onPhone';

const on = onPhone();

/** The page of each form, and the buttons that open it. */
const FORMS: readonly (readonly [string, ...(string | RegExp)[]])[] = [
  ['/', 'Voice', /^Clone a voice/],
  ['/app-site/a1000000-0000-4000-8000-000000000001'],
  ['/auto-review', 'New rule'],
  ['/bot/scout'],
  ['/community', 'Post'],
  ['/community/c1000000-0000-4000-8000-000000000001'],
  ['/connector/github', /^POST/],
  ['/memory'],
  ['/mine?tab=chat', /^Boats in the harbour/, 'Edit scheduled task'],
  ['/profile'],
  [`/project?id=${SEEDED_PROJECTS[0]}`, /^Instructions/],
  ['/rooms/d1000000-0000-4000-8000-000000000002'],
  ['/skill/s-own-newsletter', 'Edit'],
];

async function openForm([address, ...presses]: (typeof FORMS)[number]) {
  const { phone } = on;
  await phone.open(address);
  for (const press of presses) {
    await phone.press(press);
    await phone.settled();
  }
  await phone.until(() => phone.fields().length, address);
}

test('what is typed into any form is still there when the system has ended the app', async () => {
  const { phone } = on;
  const typed: unknown[] = [];
  for (const form of FORMS) {
    await openForm(form);
    for (const [place, field] of phone.fields().entries()) phone.write(field, `${place + 1}7`);
    await phone.settled();
    expect(phone.written().join()).toMatch(/\b\d7\b/);
    typed.push(phone.written());
  }
  phone.native().appState('background');
  await phone.settled();
  phone.restart();
  await phone.sees('New conversation');
  const found: unknown[] = [];
  for (const form of FORMS) {
    await openForm(form);
    found.push(phone.written());
  }
  expect(found).toEqual(typed);
});
