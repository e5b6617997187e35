import type { Page, Request } from 'playwright-core';
import { type RunningApp, runApp } from './app';
import { becomes, comesToRest } from './becomes';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
  await app.dev('speed', { characters_per_second: 2000 });
});
afterAll(() => app.close());

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const isAnswer = (request: Request) =>
  request.method() === 'POST' && request.url().includes('/login-requests/');

test('a sign-in for the assistant’s browser is answered after a reload, in one of two windows, and the reply goes on', async () => {
  const page = await app.open('/');
  await page.getByLabel('Ask or build anything…').fill('demo sign-in');
  await button(page, 'Send').click();
  await page.getByLabel('Password').waitFor();
  await page.reload();
  const other = await app.open(new URL(page.url()).pathname + new URL(page.url()).search);
  await other.getByLabel('Password').waitFor();
  // Else a browser fills in the password that it has saved for our site.
  expect(await page.getByLabel('Password').getAttribute('autocomplete')).toBe('new-password');

  await page.getByLabel('Username').fill('anna');
  await page.getByLabel('Password').fill('a secret');
  await app.dev('fail', { path: '/browser/login-requests/*', method: 'POST', status: 500 });
  await button(page, 'Sign in').click();
  await page.getByText('Something went wrong. Please try again.').waitFor();

  // The answer of the other window comes too late, and takes nothing back.
  await other.getByLabel('Username').fill('ben');
  await other.getByLabel('Password').fill('another secret');
  const taken = page.waitForResponse((answer) => isAnswer(answer.request()) && answer.ok());
  await other.route(/login-requests/, async (route) => {
    if (isAnswer(route.request())) await taken;
    await route.continue();
  });
  const sent = other.waitForRequest(isAnswer);
  const refused = other.waitForResponse((answer) => answer.status() === 409);
  await button(other, 'Sign in').click();
  await sent;
  await button(page, 'Sign in').click();
  await refused;
  for (const window of [page, other]) {
    await window.getByText('Sent to library.example.com').waitFor();
    await window.getByText('You have two books to bring back.').waitFor();
    expect(await window.getByLabel('Password').count()).toBe(0);
  }

  // It was to be remembered.
  await page.getByLabel('Ask or build anything…').fill('demo sign-in');
  await button(page, 'Send').click();
  await page.getByText('I have signed in as anna').waitFor();
});

test('a form that is higher than the view is read from its beginning; nothing covers it, and Back closes its list', async () => {
  const page = await app.open('/', { size: { width: 390, height: 500 } });
  await page.getByLabel('Ask or build anything…').fill('demo form and code');
  await button(page, 'Send').click();
  const top = async () =>
    (await page.getByRole('heading', { name: /^library.example.com/ }).boundingBox())?.y;
  await page.getByLabel('Verification code').waitFor();
  const place = (await comesToRest(top)) ?? 0;
  expect(place).toBeGreaterThan(0);
  expect(place).toBeLessThan(300);
  expect(await button(page, 'Scroll to bottom').count()).toBe(0);

  await button(page, 'Branch: Harbour').click();
  const choices = page.getByRole('radio');
  await choices.first().waitFor();
  await page.goBack();
  await choices.first().waitFor({ state: 'detached' });
  await button(page, 'Branch: Harbour').waitFor();
});

test('on a phone that lies on its side, what a page is about to do comes into view', async () => {
  const page = await app.open('/', { size: { width: 740, height: 360 } });
  await page.getByLabel('Ask or build anything…').fill('demo page confirm');
  await button(page, 'Send').click();
  const asked = page.getByText('Renews two books until January 20 for €2.');
  await asked.waitFor();
  const bottom = async () => {
    const box = await asked.boundingBox();
    return box && box.y + box.height;
  };
  const composer = await page.getByLabel('Ask or build anything…').boundingBox();
  expect(await comesToRest(bottom)).toBeLessThan(composer?.y ?? 0);
});

test('text that goes on above a question pushes no answer under a finger, nor the question out of view', async () => {
  // Text moves the question only as long as there is room: on a slow machine much of it comes first.
  const page = await app.open('/', { size: { width: 390, height: 4000 } });
  const answers: string[] = [];
  page.on('request', (request) => isAnswer(request) && answers.push(request.url()));
  const confirm = button(page, 'Confirm action');
  await page.getByLabel('Ask or build anything…').fill('demo page confirm meanwhile');
  const isPressed = page.evaluate(async () => {
    for (let before = 0; ; ) {
      const answers = [...document.querySelectorAll('button')];
      const confirm = answers.find((one) => one.textContent === 'Confirm action' && !one.disabled);
      const top = confirm?.getBoundingClientRect().top ?? 0;
      if (confirm && before && Math.abs(top - before) > 10) {
        const finger = { bubbles: true, clientX: 300, clientY: top + 5, detail: 1 };
        for (const name of ['mousedown', 'mouseup', 'click'])
          confirm.dispatchEvent(new MouseEvent(name, finger));
        return;
      }
      before = top;
      await new Promise(requestAnimationFrame);
    }
  });
  await button(page, 'Send').click();
  await isPressed;
  await page.setViewportSize({ width: 390, height: 1200 });

  await page.getByText('Meanwhile I look for one more book.').nth(30).waitFor({ state: 'attached' });
  const endOf = async () => {
    const last = await button(page, 'Continue on the page').boundingBox();
    const composer = await page.getByLabel('Ask or build anything…').boundingBox();
    return last && composer && last.y > 0 && last.y + last.height < composer.y;
  };
  await becomes(endOf, true);
  expect(answers).toEqual([]);
  await confirm.click();
  await page.getByText('Both are yours until January 20.').waitFor();
});

test('what is typed into a form stays in sight when a keyboard takes half of a small phone, and goes out only once its beginning and what the page does with it were seen', async () => {
  const page = await app.open('/', { size: { width: 360, height: 640 } });
  await page.getByLabel('Ask or build anything…').fill('demo form');
  await button(page, 'Send').click();
  const field = page.getByLabel('Name on the card');
  await field.click();
  const placeOf = async () => (await field.boundingBox())?.y ?? 0;
  await comesToRest(placeOf);
  await page.setViewportSize({ width: 360, height: 380 });
  const place = await comesToRest(placeOf);
  const composer = await page.getByLabel('Ask or build anything…').boundingBox();
  expect(place).toBeGreaterThan(50);
  expect(place + 40).toBeLessThan(composer?.y ?? 0);

  await field.fill('Anna');
  const last = page.getByLabel('New PIN');
  await last.fill('1234');
  // Which button of the page is pressed still lies below.
  await page.keyboard.press('Enter');
  await becomes(() => last.evaluate((input) => document.activeElement !== input), true);
  await page.setViewportSize({ width: 360, height: 640 });

  // A chat opens at its end, and most of the form lies above.
  await page.reload();
  await button(page, 'Read on').waitFor();
  await last.press('Enter');
  await button(page, 'Fill in').waitFor();
  await becomes(async () => (await placeOf()) > 50, true);
  await page.getByText('Presses “Order card” on the page').scrollIntoViewIfNeeded();
  await last.press('Enter');
  await page.getByText('Your card is on its way.').waitFor();
});

test('a question in sight stays in its place when its reader has scrolled up a little, and what follows the answer shows', async () => {
  const page = await app.open('/', { size: { width: 360, height: 640 } });
  const confirm = button(page, 'Confirm action');
  const placeOf = async () => (await confirm.boundingBox())?.y ?? 0;
  const line = page.getByText('Meanwhile I look for one more book.');
  await page.getByLabel('Ask or build anything…').fill('demo page confirm meanwhile');
  await button(page, 'Send').click();
  await line.nth(10).waitFor({ state: 'attached' });
  const atEnd = await placeOf();
  await page.mouse.move(180, 200);
  await page.mouse.wheel(0, -60);
  const place = await comesToRest(placeOf);
  expect(place).toBeGreaterThan(atEnd + 40);
  await line.nth((await line.count()) + 5).waitFor({ state: 'attached' });
  expect(await placeOf()).toBeCloseTo(place, -1);

  await confirm.click();
  const end = page.getByText('Both are yours until January 20.');
  await becomes(async () => ((await end.boundingBox())?.y ?? 1000) < 500, true);
});

test('in a browser that fits no field to its text, a letter in a form is seen whole, too', async () => {
  const page = await app.open('/');
  await page.addInitScript(() => {
    CSS.supports = (what) => what !== 'field-sizing';
    document.addEventListener('DOMContentLoaded', () => {
      document.head.append(document.createElement('style'));
      document.styleSheets[document.styleSheets.length - 1]?.insertRule(
        'textarea { field-sizing: fixed !important }',
      );
    });
  });
  await page.reload();
  await page.getByLabel('Ask or build anything…').fill('demo form');
  await button(page, 'Send').click();
  for (const name of ['Remarks', 'Ask or build anything…']) {
    const field = page.getByLabel(name);
    for (const lines of [7, 5]) {
      await field.fill('Dear readers,\n'.repeat(lines));
      await becomes(() => field.evaluate((area) => area.scrollHeight - area.clientHeight), 0);
    }
    const { height = 0 } = (await field.boundingBox()) ?? {};
    expect(height).toBeLessThan(160);
  }
});
