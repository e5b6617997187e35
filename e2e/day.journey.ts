/*
 * Plays one long day in a single test, with Mia on a phone and a desk and her friend Ben in a
 * third page. What is done on one device is mostly checked on another, so the order of steps
 * matters: chats, the app and the friendship made early are used again later. At the end Mia signs
 * out, and Emil signs in on her phone, where nothing of hers may be shown or stored.
 */
import type { Locator, Page } from 'playwright-core';
import { PHONE, type RunningApp, runApp, TABLET } from './app';
import { becomes } from './becomes';
import { storedInBrowser, watchFor } from './browserTraces';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
  await app.dev('speed', { characters_per_second: 5000 });
});
afterAll(() => app.close());

/** Pages below the top one stay mounted. */
const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).filter({ visible: true }).last();
const field = (page: Page, name: string) =>
  page.getByRole('textbox', { name, exact: true }).filter({ visible: true }).last();
/**
 * Takes the last visible match, so of several equal texts the one furthest down counts, such as
 * the newest reply.
 */
const seen = (page: Page, text: string | RegExp) => page.getByText(text).filter({ visible: true }).last();

/** The running small app: a frame inside a frame. */
const appPage = (page: Page) => page.frameLocator('iframe').last();

const MIA = 'mia@example.com';

async function signInByCode(page: Page) {
  await field(page, 'Email').fill(MIA);
  await button(page, 'Get code').click();
  // The code is typed only after the page says that one was sent.
  await seen(page, /^Code sent to/).waitFor();
  await field(page, 'Code').fill('123456');
  await button(page, 'Log in / Sign up').click();
}

async function ask(page: Page, text: string) {
  await field(page, 'Ask or build anything…').fill(text);
  await button(page, 'Send').click();
}

async function open(page: Page, section: string) {
  await button(page, 'Menu').click();
  await button(page, section).click();
}

/**
 * Asks every 200 ms until the lower edge of the text is within the height of the phone. A text
 * that is not laid out counts as infinitely far down. There is no limit here other than that of
 * the test.
 */
async function untilInView(text: Locator) {
  const bottom = async () => {
    const box = await text.boundingBox();
    return box ? box.y + box.height : Number.POSITIVE_INFINITY;
  };
  while ((await bottom()) > PHONE.height) await text.page().waitForTimeout(200);
}

/**
 * Pieces of what Mia leaves behind during the day: her name and address, a question, her app, her
 * routine and an unsent draft. Whoever changes those texts in the test has to change them here
 * too, or the search finds nothing and proves nothing.
 */
const OF_MIA = ['Mia', 'mia@', 'grows in March', 'Tides today', 'Frost', 'seedlings', 'Half a sentence'];

async function leave(page: Page) {
  await open(page, 'Mia Settings');
  await button(page, /^Account/).click();
  await button(page, 'Sign out').click();
  // Sign out has to be pressed twice before the sign-in form comes.
  await button(page, 'Sign out').click();
  await button(page, 'Get code').waitFor();
}

/** Emil uses Mia's browser: Back must not lead to her pages. */
async function goThroughAsEmil(page: Page) {
  // Watching begins before the first step back, and its findings are read only at the end, after
  // all the pages have been visited.
  const shown = await watchFor(page, OF_MIA);
  for (let steps = 0; steps < 3; steps += 1) await page.goBack();
  await page.getByRole('tab', { name: 'Password Login' }).click();
  await field(page, 'Username / phone / email').fill('emil@example.com');
  await field(page, 'Password').fill('password1');
  await button(page, 'Sign in').click();
  await button(page, 'Menu').waitFor();
  for (const section of ['Files & creations', 'Scheduled tasks & today', 'Friends & team'])
    await open(page, section);
  // Leaves a second for content that arrives late.
  await page.waitForTimeout(1000);
  const stored = await storedInBrowser(page);
  // Joins what was on the screen with what is still in the browser's storage. Comparing with an
  // empty list makes a failure name the very texts that were found.
  expect([...shown, ...OF_MIA.filter((text) => stored.includes(text))]).toEqual([]);
}

test('a day on two devices, from an invitation to whoever signs in next', async () => {
  const phone = await app.open('/web/invite/BEN01', { account: null });
  const desk = await app.open('/', { account: null, size: TABLET });
  const ben = await app.open('/friends', { account: 'ben@example.com' });

  await seen(phone, /^Ben invited you/).waitFor();
  await signInByCode(phone);
  await button(phone, 'Agree and continue').click();
  await field(phone, 'Name').fill('Mia');
  await button(phone, 'Done').click();
  await seen(phone, 'Welcome back, Mia').waitFor();
  await signInByCode(desk);
  await seen(desk, 'Welcome back, Mia').waitFor();

  await ask(phone, 'What grows in March?');
  await seen(phone, 'This machine has no model').waitFor();
  // The question was asked on the phone; the desk has to list it without a reload.
  await button(desk, 'What grows in March?').click();

  // Mia links her laptop, shares it with a friend, and takes over where the assistant is stuck.
  await button(phone, /^Computers the AI can use/).waitFor();
  await app.dev('link', { account: MIA, device: 'mia-laptop' });
  await button(phone, /^Computers the AI can use/).click();
  // The new laptop is ticked already, though nobody ticked it.
  await phone.getByRole('checkbox', { name: /^Mia’s laptop/, checked: true }).waitFor();
  await phone.keyboard.press('Escape');
  await ask(phone, 'demo computer');
  await seen(desk, 'Your help is needed').waitFor();
  await button(phone, 'View screen').click();
  await button(phone, 'Take control').click();
  await button(phone, 'I’m done').click();
  await seen(phone, 'The form has been sent.').waitFor();

  // During a call, the newest message stays in sight.
  await button(phone, 'Voice').click();
  await button(phone, 'Start').click();
  await button(phone, 'Back to the chat').click();
  for (const words of ['Hello there', 'What grows in June?', 'And in July?']) {
    await field(phone, 'Type a message').fill(words);
    await button(phone, 'Send').click();
    // Checked after each sentence, since every one makes the chat longer and could push the newest
    // out of sight.
    await untilInView(seen(phone, `You said: “${words}”`));
  }
  await button(phone, 'End').click();
  // What was said in the call on the phone has to reach the chat on the desk.
  await seen(desk, /And in July/).waitFor();

  // An app built on one device is changed on the other, and runs on both.
  await button(desk, 'New conversation').click();
  // This hint appears once on each device, in the first new chat after a laptop was linked.
  await button(desk, 'Got it').click();
  await ask(desk, 'demo build app');
  await button(desk, /^Tides today App/).click();
  await appPage(desk).getByText('High water').waitFor();
  await open(phone, 'Files & creations');
  await button(phone, /^Tides today/).click();
  await button(phone, 'Edit with AI').click();
  await field(phone, 'Ask AI to edit the app…').fill('Make it red');
  await button(phone, 'Send').click();
  // The change was asked for on the phone, while the app has been running on the desk all along.
  await appPage(desk).getByText('Tides today 2').waitFor();

  // New friends appear when the list is opened again.
  await button(desk, 'Share').click();
  await button(desk, 'Friends').click();
  // Opened once before there are any friends, so that the list has an outdated state to get rid
  // of.
  await seen(desk, 'No friends yet').waitFor();
  await phone.goto(`${app.service.international}/friends`);
  await field(phone, 'Search or add friends').fill('Ben');
  await button(phone, 'Add · Ben').click();
  await button(ben, 'Accept · Mia').click();
  // The friendship must be settled before the desk opens the list again.
  await button(ben, 'Accept · Mia').waitFor({ state: 'hidden' });
  await button(desk, 'Back').click();
  await button(desk, 'Friends').click();
  await desk.getByRole('checkbox', { name: 'Ben' }).click();
  await button(desk, 'Done (1)').click();
  await button(ben, /^Mia.*Tides today/).click();
  await button(ben, /^Open/).click();
  await appPage(ben).getByText('Tides today 2').waitFor();

  await button(desk, 'Close').click();
  await button(desk, /^What grows in March/).click();
  await button(desk, 'More').click();
  await button(desk, 'Add people').click();
  await desk.getByRole('checkbox', { name: 'Ben' }).click();
  await button(desk, 'Add (1)').click();
  await button(phone, /^Ben/).click();
  await button(phone, /What grows in March/).click();
  // The chat is now found under Ben on the phone, and still holds what was said before he was
  // added.
  await seen(phone, 'The form has been sent.').waitFor();

  // A routine's result that was read on one device counts as read on the other.
  await open(phone, 'Scheduled tasks & today');
  await button(phone, 'Create manually').click();
  await field(phone, 'Name').fill('Frost watch');
  await field(phone, 'Instructions').fill('Cover the seedlings?');
  await button(phone, 'Create').click();
  await button(phone, /^Frost watch/).click();
  await button(phone, 'Run now').click();
  await button(desk, /^Frost watch 1 unread/).waitFor();
  await seen(phone, 'View result').click();
  await seen(phone, 'Done as you asked: Cover the seedlings?').waitFor();
  // The name is matched exactly, so this finds the button only once "1 unread" is gone from it,
  // and that was read on the phone.
  await button(desk, 'Frost watch').click();

  // The balance runs out before the phone asks; the desk has to say so too, and a retry from there
  // brings the reply to the phone.
  await app.dev('balance', { preset: 'out', email: MIA });
  await ask(phone, 'And tomorrow?');
  await button(desk, 'View usage').waitFor();
  await app.dev('balance', { preset: 'unlimited', email: MIA });
  await button(desk, 'Retry').click();
  await seen(phone, 'This machine has no model').waitFor();

  await button(desk, 'Search chats').click();
  await field(desk, 'Search').fill('tide');
  await button(desk, 'Tides today').waitFor();

  await field(phone, 'Ask or build anything…').fill('Half a sentence');
  // Listens for the load before the new build is announced. The test does not reload the page; it
  // has to do that by itself.
  const updated = phone.waitForEvent('load');
  await app.dev('build');
  await app.dev('urgent');
  await updated;
  // The draft was never sent, and must outlast the update.
  await becomes(() => field(phone, 'Ask or build anything…').inputValue(), 'Half a sentence');

  await leave(phone);
  // Goes on in the same page, so its history and storage are those that Mia used.
  await goThroughAsEmil(phone);
});
