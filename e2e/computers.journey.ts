/*
 * Follows the choice of computers for a chat, from the list where they are ticked to the screen
 * where the user helps out. One running app serves all tests, so several of them first set the
 * allowed computers of the main chat with a request. Many start on a page such as /legal, prepare
 * a delay, a failure or a setting there, and only then go to the page in question, so that its
 * first requests already meet it.
 */
import type { Page } from 'playwright-core';
import { PHONE, type RunningApp, runApp } from './app';
import { becomes } from './becomes';
import { requestAs } from './requestAs';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

const MAIN_CHAT_COMPUTERS = '/conversations/c0000000-0000-4000-8000-000000000001/computers';

test('the assistant is seen at work on a computer, and goes on once the user has helped it there', async () => {
  const page = await app.open('/');
  await page.getByLabel('Ask or build anything…').fill('demo computer');
  await button(page, 'Send').click();
  await button(page, 'Take control').waitFor();
  await button(page, 'View screen').locator('img').first().waitFor();

  await button(page, 'I’m done').waitFor();
  await page.reload();
  await button(page, 'View screen').click();
  await page.waitForURL(/computer-screen\?device_id=device-mac/);
  // Loads the screen page afresh, so that what follows works without the chat having been drawn
  // before it in this page.
  await page.reload();
  await page.getByText('Please enter the code').waitFor();
  await button(page, 'Take control').click();
  // The chat behind the page is closed, yet the assistant is told.
  await button(page, 'I’m done').click();
  await page.getByText('Thank you. The form has been sent.').waitFor();
  // Counted only after the thanks have appeared, since count() does not wait and could still find
  // the button of a moment ago.
  expect(await button(page, 'I’m done').count()).toBe(0);
  expect(await page.getByText('Waiting for you').count()).toBe(0);
});

const ask = async (page: Page, text: string) => {
  await page.getByLabel('Ask or build anything…').fill(text);
  await button(page, 'Send').click();
};
/**
 * The button's name lists the computers in use, so an exact match checks the whole set: "Dever EZ,
 * MacBook" fails if a third is allowed or one is missing.
 */
const runsOn = (page: Page, name: string) =>
  page.getByRole('button', { name: `Computers the AI can use: ${name}`, exact: true });

test('who watches the assistant work hears that it waits for an answer, and gets to the question', async () => {
  const chat = await app.open('/');
  await ask(chat, 'Hello');
  // The id enters the address only after the first message, and the two other pages are opened
  // with it.
  await chat.waitForURL(/\bid=\w/);
  const id = new URL(chat.url()).searchParams.get('id');
  const [cloud, mac] = [
    await app.open(`/browser?view=${id}&conversationId=${id}`),
    await app.open(`/computer-screen?device_id=device-mac&conversation_id=${id}`),
  ];
  // The first reply must be over before the next message is sent; Stop is there while it runs.
  await button(chat, 'Stop').waitFor({ state: 'detached' });
  await ask(chat, 'demo confirm');
  // Both views of the same conversation, cloud browser and MacBook, must offer the way to the
  // question.
  for (const page of [cloud, mac]) {
    await button(page, 'Open chat').click();
    await button(page, 'Allow once').waitFor();
  }
});

test('the computer chosen while a chat is still being made works for it, also after a reload', async () => {
  const page = await app.open('/legal');
  // Making the conversation takes five seconds, and the computers are chosen within that time.
  await app.dev('fail', { path: '/conversations', method: 'POST', delayMs: 5000 });
  await page.goto(`${app.service.international}/chat/new?temp=1`);
  await runsOn(page, 'Dever EZ, MacBook').click();
  // Each click flips one tick. From Dever EZ and MacBook it goes to all three, then to Dever EZ
  // and Office PC, then to Office PC alone. Ticking first keeps the set from ever being empty.
  for (const name of [/^Office PC/, /^MacBook/, /^Dever EZ/])
    await page.getByRole('checkbox', { name }).click();
  // The list is still open at this point, so the button only has to be in the page, not visible.
  await runsOn(page, 'Office PC').waitFor({ state: 'attached' });
  await page.keyboard.press('Escape');
  await button(page, 'Got it').click();
  await ask(page, 'demo computer');
  await page
    .getByLabel(/^Office PC/)
    .first()
    .waitFor();

  await button(page, 'I’m done').waitFor();
  await page.reload();
  await runsOn(page, 'Office PC').waitFor();
  await button(page, 'I’m done').click();
  await page.getByText('in the same window on Office PC').waitFor();
});

test('a task begun from the computer tab runs on the computer that is shown there', async () => {
  const page = await app.open('/computer');
  await button(page, 'Choose computer MacBook').click();
  await page.getByRole('radio', { name: /^Workshop/ }).click();
  await button(page, 'New task').click();
  await button(page, 'Got it').click();
  // No computer is picked for the task itself; Workshop can only come from the tab it was begun
  // in.
  await ask(page, 'demo computer');
  await page
    .getByLabel(/^Workshop/)
    .first()
    .waitFor();
  await page.goBack();
  await button(page, 'Choose computer Workshop').waitFor();
});

test('a late list of computers takes nothing away that was opened meanwhile', async () => {
  const page = await app.open('/legal');
  // The executor of a promise runs at once, so letGo holds the real resolve before the route below
  // can need it. The empty function only gives the variable a value until then.
  let letGo = () => {};
  const opened = new Promise<void>((resolve) => {
    letGo = resolve;
  });
  // Holds the list back until letGo is called, then passes the request on unchanged. Both
  // /api/computer and /app-api/computer match.
  await page.route(/\/(app-)?api\/computer$/, (route) => opened.then(() => route.fallback()));
  const listed = page.waitForResponse(/\/(app-)?api\/computer$/);
  await page.goto(`${app.service.international}/computer`);
  await page.getByText('Privacy & security').click();
  await page.getByText('Sensitive steps stay with you').waitFor();
  letGo();
  await listed;
  // The page gets half a second to act on the late answer. Without it the check below could
  // succeed before the list had any effect.
  await page.waitForTimeout(500);
  await page.getByText('Sensitive steps stay with you').waitFor({ timeout: 1000 });
});

test('a file that is shown in its folder is in view, also far down', async () => {
  const page = await app.open('/computer-files');
  await page.getByPlaceholder('Search file names').fill('day 110');
  await button(page, 'More day 110.txt').click();
  await page.getByText('Show in folder').click();
  const row = page.getByText('day 110.txt', { exact: true }).last();
  // The search for "day 110" does not bring up day 109, so its neighbour shows that the folder
  // itself is drawn now.
  await page.getByText('day 109.txt', { exact: true }).waitFor();
  // A row without a box yet counts as lying at 1000. Asked repeatedly through a function, as the
  // scrolling may follow the drawing.
  await becomes(async () => ((await row.boundingBox())?.y ?? 1000) < PHONE.height, true);
});

test('going back ends the editing of the list, and not the page', async () => {
  const page = await app.open('/settings');
  await page.getByText('Computers', { exact: true }).click();
  await button(page, 'Edit').click();
  await page.goBack();
  await button(page, 'Edit').waitFor();
  // The Remove buttons belong to the editing, so their absence shows that it has ended while the
  // list is still there.
  await button(page, 'Remove MacBook').waitFor({ state: 'detached' });
});

test('an explanation that is due waits for what was chosen in the list of computers', async () => {
  const page = await app.open('/legal');
  await requestAs(page, MAIN_CHAT_COMPUTERS, { allowed: [], cloud: true });
  await page.goto(`${app.service.international}/chat/new?temp=1`);
  await runsOn(page, 'Dever EZ').waitFor();
  // Changes the setting behind the back of the open page, which still says "Dever EZ" when its
  // button is clicked next.
  await requestAs(page, MAIN_CHAT_COMPUTERS, { allowed: ['device-windows'], cloud: false });

  await runsOn(page, 'Dever EZ').click();
  // Opening the list brings in the newer setting, and with it a computer whose explanation is due.
  await runsOn(page, 'Office PC').waitFor({ state: 'attached' });
  await button(page, 'More · Office PC').click();
  await page.getByText('Rename', { exact: true }).click();
  const name = page.getByRole('textbox', { name: 'Rename computer' });
  await name.fill('Studio');
  await button(page, 'Save').click();
  // The explanation uses the new name, so it came after the renaming was finished and did not cut
  // it short.
  await page.getByText('It uses the files and apps on Studio').waitFor();
});

test('the list of computers stays open while a new chat gets its conversation', async () => {
  const page = await app.open('/legal');
  // The cloud computer needs no explanation.
  await requestAs(page, MAIN_CHAT_COMPUTERS, { allowed: [], cloud: true });
  await app.dev('fail', { path: '/conversations', method: 'POST', delayMs: 2000 });
  // Listens from before the page is opened. The method is compared because reading the list of
  // conversations uses the same path, and only the pathname counts, so a query does not matter.
  const made = page.waitForResponse(
    (answer) =>
      answer.request().method() === 'POST' && /\/conversations$/.test(new URL(answer.url()).pathname),
  );
  // A hint about computers may cover the button.
  await page.addLocatorHandler(button(page, 'Got it'), (gotIt) => gotIt.click());
  await page.goto(`${app.service.international}/chat/new?temp=1`);
  await page.getByRole('button', { name: /^Computers the AI can use/ }).click();
  // The list was opened within the two seconds of delay; the tick below comes after the
  // conversation exists, and needs the list to be open still.
  await made;
  await page.getByRole('checkbox', { name: /^MacBook/ }).click();
  await page.getByRole('checkbox', { name: /^MacBook/, checked: true }).waitFor();
});

test('what is not known of the cloud computer yet is not said to be missing', async () => {
  const page = await app.open('/legal');
  await app.dev('fail', { path: '/computer', status: 500 });
  await page.goto(`${app.service.international}/cloud-computer`);
  await page.getByText('Website data').waitFor();
  // The rest of the page is drawn by now, so a wrong "None" would be found here.
  expect(await page.getByText('None', { exact: true }).count()).toBe(0);
  // The value has to arrive without a reload, after the failed request.
  await page.getByText('128', { exact: true }).waitFor();
});

test('a tick that the server refuses is taken back, and told as what it is', async () => {
  const page = await app.open('/');
  await page.getByRole('button', { name: /^Computers the AI can use/ }).click();
  await app.dev('fail', { path: '/conversations/*/computers', method: 'PUT', status: 500 });
  const workshop = page.getByRole('checkbox', { name: /^Workshop/ });
  // Read instead of assumed, because the tests share one app and earlier ones may have changed the
  // ticks.
  const before = await workshop.isChecked();
  await workshop.click();
  await page.getByText('Service unavailable. Please try again.').waitFor();
  expect(await workshop.isChecked()).toBe(before);
});

test('a tick doesn’t allow again what another device has taken away a moment ago', async () => {
  const page = await app.open('/legal');
  await requestAs(page, MAIN_CHAT_COMPUTERS, { allowed: ['device-mac'], cloud: true });
  await page.goto(`${app.service.international}/assistant?id=c0000000-0000-4000-8000-000000000001`);
  await runsOn(page, 'Dever EZ, MacBook').waitFor();
  // The page has already shown MacBook as allowed; this takes it away without telling the page
  // directly.
  await requestAs(page, MAIN_CHAT_COMPUTERS, { allowed: [], cloud: true });
  await runsOn(page, 'Dever EZ, MacBook').click();
  await page.getByRole('checkbox', { name: /^MacBook/, checked: false }).waitFor();
  await page.getByRole('checkbox', { name: /^Workshop/ }).click();
  // The tick adds to the current setting. Had it been added to what the page first showed, MacBook
  // would be back in the name.
  await runsOn(page, 'Dever EZ, Workshop').waitFor({ state: 'attached' });
});

test('a chat moves to another computer only once that one has answered', async () => {
  const page = await app.open('/legal');
  await requestAs(page, MAIN_CHAT_COMPUTERS, { allowed: ['device-mac', 'device-linux'], cloud: false });
  const connect = { path: '/session/local-devices/*/connect', method: 'POST' };
  // The request itself succeeds with status 200; the refusal is in the body, as ok: false.
  await app.dev('fail', { ...connect, status: 200, body: { ok: false } });
  await page.goto(`${app.service.international}/assistant?id=c0000000-0000-4000-8000-000000000001`);
  await runsOn(page, 'MacBook, Workshop').click();
  const inUse = page.getByRole('checkbox', { name: /^MacBook/ });
  // Unticking MacBook leaves Workshop alone, so the chat has to move there, and that computer is
  // asked first.
  await inUse.click();
  await page.getByText('Computer offline').waitFor();
  // As Workshop did not answer, the tick stays and the chat keeps the computer it had.
  expect(await inUse.isChecked()).toBe(true);
  await inUse.click();
  await runsOn(page, 'Workshop').waitFor({ state: 'attached' });
});
