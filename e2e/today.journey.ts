/*
 * Works through the user's list of open tasks and routines: ticking, dismissing, taking over a
 * screen and letting a rule answer. Most steps are followed by a reload or a new visit, since the
 * point is what the service has kept and not what the page shows for the moment. The tests share
 * one app, so a task that is ticked off in one is gone for the next.
 */
import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';
import { reloadOnceStored } from './browserTraces';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

const TODAY = '/mine?tab=chat';
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });
const tick = (page: Page, title: string) => page.getByRole('checkbox', { name: `Done · ${title}` });
const gone = { state: 'detached' } as const;

test('a tick can be taken back for a moment, and counts when the page is closed at once', async () => {
  const page = await app.open(TODAY);
  const plants = tick(page, 'Water the plants');
  // Both clicks must fall within little more than a second.
  await plants.evaluate((box) => {
    for (const _ of ['ticked', 'taken back']) if (box instanceof HTMLElement) box.click();
  });
  // This tick is left alone until its row goes. By then the time for taking back the first one has
  // passed too.
  await tick(page, 'Call the harbour office').click();
  await tick(page, 'Call the harbour office').waitFor(gone);
  // If the tick had been sent, it would be saved by now.
  await page.reload();
  await plants.click();
  // Leaves right after the click, with no wait, so the tick has to be sent while the page closes.
  await page.goto('about:blank');

  await page.goto(app.service.international + TODAY);
  await page.getByText('Sourdough').waitFor();
  // The list has loaded by now, as "Sourdough" shows, so no boxes means that both ticks were
  // saved.
  expect(await page.getByRole('checkbox').count()).toBe(0);
});

test('what was dismissed stays away', async () => {
  // So many failures also cover the page's own repeated attempts, until "calm" ends them.
  await app.dev('fail', { path: '/today/pulse', method: 'GET', times: 1000, status: 500 });
  const page = await app.open(TODAY);
  await page.getByText('Failed to load').waitFor();
  await app.dev('calm');
  // The same routine may also be listed under "Up next".
  const rent = button(page, 'Not needed · Rent and bills');
  await rent.click();
  await rent.waitFor(gone);
  await page.reload();
  await button(page, /^Concert tickets/)
    .first()
    .waitFor();
  // Counted after a neighbour has appeared, because a list that is still loading would have no
  // such button either.
  expect(await rent.count()).toBe(0);

  await page.getByRole('tab', { name: 'Scheduled' }).click();
  // The "s" flag lets the dot match line breaks between the title and the state.
  await button(page, /Concert tickets.*Needs you/s).waitFor();
  expect(await button(page, /Rent and bills.*Needs you/s).count()).toBe(0);
});

test('a routine that waits on a screen goes on once the screen is given back', async () => {
  const page = await app.open(TODAY);
  await button(page, 'Open · Concert tickets').click();
  await button(page, 'Take control').click();
  await button(page, 'Hand back').click();
  await page.getByText('“Concert tickets” is done').waitFor();
  await page.goBack();
  await button(page, 'Open · Concert tickets').waitFor(gone);
});

test('a rule answers in place of the user', async () => {
  const page = await app.open('/auto-review');
  await button(page, 'New rule').click();
  await button(page, /^Confirmation:/).click();
  await page.getByRole('radio', { name: 'Allow automatically' }).click();
  await button(page, /^Action type:/).click();
  await page.getByRole('radio', { name: 'Delete or overwrite data' }).click();
  await reloadOnceStored(page);
  await button(page, 'New rule').click();
  // The last page's change may be saved after this page has loaded.
  for (const choice of [/^Confirmation: Allow automatically/, /^Action type: Delete or overwrite data/])
    await button(page, choice).waitFor();
  await button(page, 'Save').click();
  await page.getByText('Allow automatically · All targets').waitFor();

  await page.goto(`${app.service.international}/chat/new?temp=1`);
  await page.getByLabel('Ask or build anything…').fill('demo confirm');
  await button(page, 'Send').click();
  // The same message makes the app ask elsewhere. Here nobody presses a button, so the answer must
  // come from the rule.
  await page.getByText('Done: 12 files are gone.').waitFor();
});
