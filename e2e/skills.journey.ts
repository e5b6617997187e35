/*
 * Walks through the skill pages of the running app in a browser: search, import, edit, delete and
 * use, with one connector's answer and one kind of old link at the end. The tests share one app,
 * and pages opened on the same path see what the others have saved, which is how two devices are
 * played. Several tests write to the same newsletter skill, so their order counts: the one that
 * deletes it comes after those that edit it.
 */
import type { Page } from 'playwright-core';
import { PHONE, type RunningApp, runApp } from './app';
import { becomes } from './becomes';
import { reloadOnceStored } from './browserTraces';
import { withClipboard } from './withClipboard';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

test('a skill is found by a word that only its parts hold, added, and used in a chat', async () => {
  const page = await app.open('/skills');
  // These words belong to a part, not to the skill itself. The hit is Design studio, and the
  // "Includes" line tells why it was found.
  await page.getByPlaceholder('Search skills').fill('type pairs');
  await page.getByText('Includes: Type pairs').waitFor();
  await page.getByRole('button', { name: 'Add to all chats Design studio' }).click();
  await page.getByText('Added — available in all your chats').waitFor();
  await page.getByRole('tab', { name: 'Mine' }).click();
  // This tab has a search field of its own, with another placeholder. It is emptied so that no
  // words narrow the list before the skill is picked.
  await page.getByPlaceholder('Search skills and connectors').fill('');
  await page.getByRole('button', { name: /^Design studio/ }).click();

  // Number 26 is pressed next, so the list must first be opened to its full length of 30.
  await page.getByRole('button', { name: 'Show all 30' }).click();
  await page.getByRole('button', { name: /^Exercise 26/ }).click();
  await page.getByRole('heading', { name: 'Exercise 26' }).waitFor();
  await page.getByRole('button', { name: 'Use Exercise 26' }).click();
  await page.getByRole('textbox', { name: /Ask/ }).waitFor();
  // The composer alone would not prove much: the part must have come along into the chat as a
  // button.
  await page.getByRole('button', { name: /Exercise 26/ }).waitFor();
});

test('a link that brings nothing stays in the field; one that brings skills opens the first', async () => {
  const page = await app.open('/skills');
  // Needed twice, as the reload below closes the form.
  const openForm = async () => {
    await page.getByRole('button', { name: 'New skill' }).click();
    await page.getByRole('button', { name: 'Import from GitHub' }).click();
  };
  await openForm();
  // A locator looks its element up at each use, so this one also finds the new field after the
  // reload.
  const link = page.getByRole('textbox', { name: 'Import from GitHub' });
  await link.fill('https://github.com/somebody/fail');
  await page.keyboard.press('Enter');
  await page.getByText('Import failed').waitFor();
  // Reloading drops what the page holds in memory, so the failed link can come back only from
  // where it was stored.
  await reloadOnceStored(page);
  await openForm();
  // Polled, because the field can be there before its stored text is.
  await becomes(() => link.inputValue(), 'https://github.com/somebody/fail');
  await link.fill('https://github.com/somebody/many');
  await page.keyboard.press('Enter');
  await page.getByText('Imported 3 skills').waitFor();

  // Nothing is picked from a list after the import: the first of the three skills must be open
  // already for this button to be found.
  await page.getByRole('button', { name: /^Instructions/ }).click();
  // Without "exact", any longer text that contains these words would match as well.
  await page.getByText('the list', { exact: true }).click();
  await page.getByText('How to go about it', { exact: true }).click();
  await page.getByRole('heading', { name: 'docs/guide/intro.md' }).waitFor();
  await page.keyboard.press('Escape');
  await page.getByRole('button', { name: 'Back' }).click();
  await page.getByRole('button', { name: /^many 3/ }).waitFor();
});

test('a file of a skill has no words beyond the edge', async () => {
  const page = await app.open('/skill/s-slides');
  await page.getByRole('button', { name: /^Skill files/ }).click();
  await page.getByRole('button', { name: /^scripts/ }).click();
  // A missing box counts as 0 + 999, wider than a phone, so a line that is not laid out fails
  // instead of passing.
  const end = await page.getByText('# one in each line').last().boundingBox();
  expect((end?.x ?? 0) + (end?.width ?? 999)).toBeLessThan(PHONE.width);
});

/** Once it is open, the editor gives its first field the focus. */
async function openEditor(page: Page) {
  await page.getByRole('button', { name: 'Edit' }).click();
  // Waiting for the focus keeps it from jumping to the name in the middle of what a test does next
  // in another field.
  await page.getByRole('textbox', { name: 'Skill name' }).and(page.locator(':focus')).waitFor();
}

test('a name that another device has given stays when only the instructions are written', async () => {
  const [page, other] = [
    await app.open('/skill/s-own-newsletter'),
    await app.open('/skill/s-own-newsletter'),
  ];
  // Both editors open before either one saves, so both start from the old name.
  for (const one of [page, other]) await openEditor(one);
  await page.getByRole('textbox', { name: /^Instructions/ }).fill('Write **five pieces** and a joke.');
  await other.getByRole('textbox', { name: 'Skill name' }).fill('The weekly letter');
  await other.getByRole('button', { name: 'Save' }).click();
  await other.getByRole('heading', { name: 'The weekly letter' }).waitFor();

  // This editor still holds the old name, though nobody has touched it there. If the save sent it
  // along, the heading would fall back from "The weekly letter".
  await page.getByRole('button', { name: 'Save' }).click();
  await page.getByRole('heading', { name: 'The weekly letter' }).waitFor();
  await page.getByRole('button', { name: /^Instructions/ }).click();
  await page.getByText('and a joke').waitFor();
});

test('instructions that another device has saved meanwhile are not written over unasked', async () => {
  const path = '/skill/s-own-newsletter';
  const [page, other] = [await app.open(path), await app.open(path)];
  const write = async (one: Page, text: string) => {
    await openEditor(one);
    await one.getByRole('textbox', { name: /^Instructions/ }).fill(text);
  };
  // Neither page saves until both have written, so each text is based on the same earlier
  // instructions.
  await write(page, 'Write **five pieces** in March.');
  await write(other, 'Write **five pieces** about tea.');
  await other.getByRole('button', { name: 'Save' }).click();
  // The field goes away when the other save is through. Saving here sooner could come first, and
  // then there would be no conflict to ask about.
  await other.getByRole('textbox', { name: /^Instructions/ }).waitFor({ state: 'detached' });
  await page.getByRole('button', { name: 'Save' }).click();
  await page.getByRole('button', { name: 'Keep both texts' }).click();
  // Choosing to keep both does not save yet. After this second press the endings of both texts,
  // "about tea" and "in March", must be found.
  await page.getByRole('button', { name: 'Save' }).click();
  await page.getByRole('button', { name: /^Instructions/ }).click();
  await page.getByText('about tea').waitFor();
  await page.getByText('in March').waitFor();
});

test('a text that is longer than its field says so', async () => {
  const page = await app.open('/skills');
  await page.getByRole('button', { name: 'New skill' }).click();
  await page.getByRole('button', { name: 'Import from GitHub' }).click();
  await page.getByRole('textbox', { name: 'Import from GitHub' }).focus();
  // The address has 19 characters and is filled up with 581 more to 600, which is 100 over the
  // limit. The text goes to whatever has the focus, in one piece and without key presses, hence
  // the focus call before it.
  await page.keyboard.insertText('https://github.com/'.padEnd(600, 'a'));
  await page.getByText('No more than 500 characters fit here').waitFor();
});

test('instructions that could not be saved stay, and are saved later', async () => {
  const page = await app.open('/skill/s-own-newsletter');
  await openEditor(page);
  const instructions = page.getByRole('textbox', { name: /^Instructions/ });
  // The texts that the tests above save hold "five pieces" too, so this is true with or without
  // their changes. It also shows that the stored text has arrived before it is replaced.
  expect(await instructions.inputValue()).toMatch(/five pieces/);
  await instructions.fill('Write **seven pieces**.');
  // Cut off after the editor has loaded and been filled, so that it is the save that fails.
  await app.unplug();
  await page.getByRole('button', { name: 'Save' }).click();
  await page.getByText('Could not save changes. Try again.').waitFor();

  // Back keeps the changes unless the user discards them.
  await page.keyboard.press('Escape');
  // Looked up inside the dialog, since the editor has a Cancel button too.
  await page
    .getByRole('dialog', { name: 'Discard changes?' })
    .getByRole('button', { name: 'Cancel' })
    .click();
  await app.plugIn();
  // Nothing is typed again: Retry must send the text that outlived both the failed save and the
  // press of Escape.
  await page.getByRole('button', { name: 'Retry' }).click();
  await instructions.waitFor({ state: 'detached' });
  await page.getByRole('button', { name: /^Instructions/ }).click();
  await page.getByText('seven pieces').waitFor();
});

test('a skill that was deleted stays elsewhere only as long as something is written about it', async () => {
  const path = '/skill/s-own-newsletter';
  const [page, other] = [await app.open(path), await app.open(path)];
  await openEditor(other);
  const instructions = other.getByRole('textbox', { name: /^Instructions/ });
  await instructions.fill('Write a poem.');
  await page.getByRole('button', { name: 'Delete skill' }).click();
  // The confirmation repeats the name of the button that opened it, and comes later in the page.
  await page.getByRole('button', { name: 'Delete skill' }).last().click();
  // The list of skills shows that the deletion is through. Saving on the other page before that
  // could still succeed.
  await page.getByRole('tab', { name: 'Skills', selected: true }).waitFor();

  await other.getByRole('button', { name: 'Save' }).click();
  await other.getByText('This content is no longer available.').waitFor();
  // The skill is gone, but the unsaved poem must still be there for its writer to copy.
  expect(await instructions.inputValue()).toBe('Write a poem.');
  await other.getByRole('button', { name: 'Cancel' }).click();
  await other.getByRole('button', { name: 'Discard' }).click();
  await instructions.waitFor({ state: 'detached' });
  await other.getByText('This content is no longer available.').waitFor();
  // With the text discarded nothing holds the skill here any longer, so the notice stays and
  // editing is no longer offered.
  expect(await other.getByRole('button', { name: 'Edit' }).count()).toBe(0);
});

test('the answer of a source is copied whole, with every digit', async () => {
  const page = await app.open('/skills?scope=connectors');
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write']);
  await page.getByRole('button', { name: /^GitHub/ }).click();
  await page.getByRole('button', { name: /^GET Search/ }).click();
  await page.getByRole('textbox', { name: 'q' }).fill('harbour');
  // The word is not typed again after this reload, so the "harbour" in the answer proves that the
  // field was stored.
  await page.reload();
  await page.getByRole('button', { name: /^GET Search/ }).click();
  await page.getByText('2 credits per run').waitFor();
  await page.getByRole('button', { name: 'Run Search' }).click();
  await page.getByText('Response', { exact: true }).waitFor();
  const copied = await withClipboard(async () => {
    await page.getByRole('button', { name: 'Copy response' }).click();
    await page.getByText('Copied').waitFor();
    return page.evaluate(() => navigator.clipboard.readText());
  });
  // This id is beyond 2^53, where a JavaScript number can no longer hold each integer: parsing and
  // printing the answer again would change its last digits. The closing brace at the very end
  // shows that the text was not cut short.
  expect(copied).toMatch(/"q": "harbour"[\s\S]*"id": "7301234567890123775",[\s\S]*\}$/);
});

test('an old link to an assistant leads to the chat that it has left behind', async () => {
  const page = await app.open('/bot/scout');
  await page.waitForURL(/\/chat\/c0000000/);
  // An assistant that is not known has no chat to lead to, so its link ends at the general page.
  await page.goto(`${app.service.international}/bot/nobody`);
  await page.waitForURL(/\/assistant/);
});
