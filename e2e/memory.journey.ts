/*
 * Edits the memory of accounts and projects and checks that written text survives reloads, lost
 * connections and changes from another device, and that chats use and fill the memory. Two pages
 * of one account play the two devices. The tests share one app and run in order, so an entry or
 * instruction that one has changed stays changed for the next. Typed text is only a draft until it
 * is saved, and several tests leave or reload the page in between.
 */
import { SEEDED_PROJECTS } from '@service/projects/seedIds';
import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
beforeEach(() => app.dev('speed', { characters_per_second: 20_000 }));
afterAll(() => app.close());

/**
 * On a page with a question, the last button of a name is the one in the question, so pressing
 * "Delete" twice asks and then confirms.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).last();
const field = (page: Page, name: string | RegExp) => page.getByRole('textbox', { name });

test('a memory is edited, revised and deleted, and stays so', async () => {
  const page = await app.open('/settings');
  await button(page, 'Memory').click();
  await button(page, /^Running 3.5 km run every morning/).click();
  await button(page, 'Edit').click();
  await field(page, 'Content').fill('3.5 km run every evening\n-5°C is fine');
  await page.reload();
  await button(page, /^Running 3.5 km run every morning/).click();

  // Without an answer of the server, the text stays.
  await field(page, 'Content').waitFor();
  await app.unplug();
  await button(page, 'Save').click();
  await page.getByText('Failed to save').waitFor();
  await app.plugIn();
  // Nothing is typed anew, so what is saved now is the text that the failed try has kept.
  await button(page, 'Save').click();
  await page.getByText('Saved', { exact: true }).waitFor();

  await field(page, /^Tell QEL AI/).fill('Barefoot');
  await page.goBack();
  // Going back with unsent text asks first, and Cancel stays on the page with the text.
  await button(page, 'Cancel').click();
  await button(page, 'Update').click();
  await page.getByText('Memory updated').waitFor();
  await page.reload();
  // The list joins the lines with dots. "3.5" and "-5" must come back whole, not shortened as if
  // they were list marks.
  await button(page, /^Running 3.5 km run every evening · -5°C is fine · Barefoot/).click();
  await button(page, 'Delete').click();
  await button(page, 'Delete').click();
  await button(page, /^Running/).waitFor({ state: 'detached' });
  await page.reload();
  // Shows that the list has loaded; without it, the count below would also be 0 on an empty page.
  await button(page, /^The boat/).waitFor();
  expect(await button(page, /^Running/).count()).toBe(0);
});

test('what is written about an entry outlives its deletion on another device', async () => {
  const page = await app.open('/memory');
  const other = await app.open('/memory');
  await button(page, /^The boat/).click();
  await button(page, 'Edit').click();
  await field(page, 'Content').fill('Sold to Ben');
  await button(other, /^The boat/).click();
  await button(other, 'Delete').click();
  await button(other, 'Delete').click();
  // The entry must be gone before the other page saves, or the save would still find it.
  await button(other, /^The boat/).waitFor({ state: 'detached' });

  await button(page, 'Save').click();
  await page.getByText('This memory no longer exists').waitFor();
  expect(await field(page, 'Content').inputValue()).toBe('Sold to Ben');
});

test('replies follow the instructions, and what a chat is told to remember stands in the memory', async () => {
  const page = await app.open('/memory');
  await field(page, 'Global instructions').fill('Be brief.');
  await page.reload();
  // The value of a field is no text of the page, so it is read directly.
  await page.waitForFunction(() => document.querySelector('textarea')?.value === 'Be brief.');
  await button(page, 'Back').click();
  await button(page, 'Cancel').click();
  await button(page, 'Save').click();
  await page.getByText('Saved', { exact: true }).waitFor();

  await page.goto(`${app.service.international}/`);
  await field(page, 'Ask or build anything…').fill('Remember that Cleo likes figs');
  await button(page, 'Send').click();
  // The answer repeats the instructions, which shows that they reached the chat.
  await page.getByText('I follow your instructions: Be brief.').waitFor();
  await page.goto(`${app.service.international}/memory`);
  await button(page, /^Cleo likes figs/).waitFor();
});

test('a tap beside a question puts it aside, and presses nothing below it', async () => {
  const page = await app.open('/memory');
  const sensitive = page.getByRole('switch', { name: 'Include sensitive topics' });
  // Measured before the question opens, since the taps have to hit the place of the switch beneath
  // it.
  const { x = 0, y = 0 } = (await sensitive.boundingBox()) ?? {};
  const question = page.getByText('Reset all memory?');
  await button(page, 'Reset memory').click();
  await question.waitFor();
  const tap = () => page.touchscreen.tap(x + 9, y + 9);
  // The second half of a double tap must not answer the question.
  await Promise.all([tap(), tap()]);
  await question.waitFor({ state: 'hidden' });
  // Still on: neither tap went through to the switch.
  await page.getByRole('switch', { name: 'Include sensitive topics', checked: true }).waitFor();
});

test('instructions that another device has saved meanwhile are not written over unasked', async () => {
  const account = 'ben@example.com';
  // Both pages load before either saves, so the phone's text rests on a state that the tablet then
  // replaces.
  const [phone, tablet] = [await app.open('/memory', { account }), await app.open('/memory', { account })];
  await field(phone, 'Global instructions').fill('Mention the sea.');
  await field(tablet, 'Global instructions').fill('Be brief.');
  await button(tablet, 'Save').click();
  await tablet.getByText('Saved', { exact: true }).waitFor();
  await button(phone, 'Save').click();
  // Keeping both only joins the texts in the field, the saved one first and then the own one after
  // an empty line; the next press stores them.
  await button(phone, 'Keep both texts').click();
  await button(phone, 'Save').click();
  await phone.getByText('Saved', { exact: true }).waitFor();
  expect(await field(phone, 'Global instructions').inputValue()).toBe('Be brief.\n\nMention the sea.');
});

test('a project gets a memory of its own from its menu', async () => {
  const page = await app.open('/projects');
  const openMenu = async () => {
    await button(page, /^Lisbon/).click({ button: 'right' });
    await button(page, 'Memory').click();
  };
  await openMenu();
  await page.getByRole('radio', { name: 'Project-only memory' }).click();
  // Opened a second time to see that the choice was kept.
  await openMenu();
  await page.getByRole('radio', { name: 'Project-only memory', checked: true }).waitFor();
  await button(page, 'Project memory').click();
  const usesAccount = page.getByRole('switch', { name: 'Use account memory' });
  // The project's own memory starts empty, while the account's has entries.
  await page.getByText('No topics yet').waitFor();
  await usesAccount.click();
  await page.getByRole('switch', { name: 'Use account memory', checked: true }).waitFor();

  // A project without a memory of its own shows the account's entries instead.
  await page.goto(`${app.service.international}/memory?project=${SEEDED_PROJECTS[1]}`);
  await page.getByText('This project shares memory with your other chats').waitFor();
  await button(page, /^Profile/).waitFor();
});
