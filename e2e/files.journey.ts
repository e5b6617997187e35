/*
 * Uses the page of files as a person would: searching, picking and deleting among thousands,
 * removing and adding apps, and meeting failures of the network or the server. Each test starts an
 * app of its own and closes it afterwards. Through app.dev a test first prepares the server, with
 * many files or with failing answers, and then takes the step that depends on it. Several checks
 * wait for a sign that loading is over before they look for something missing, as an unfinished
 * list would prove nothing.
 */
import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';
import { becomes, comesToRest } from './becomes';

let app: RunningApp;
beforeEach(async () => {
  app = await runApp();
});
afterEach(() => app.close());

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });
const search = (page: Page) => page.getByRole('textbox', { name: 'Search files' });

test('files are found among thousands, picked and deleted, and the list keeps its place', async () => {
  // Before the page opens, so that its first list already holds them.
  await app.dev('many-files', { files: 3000 });
  const page = await app.open('/files');
  await page.getByRole('tab', { name: 'Images' }).click();
  await button(page, /^Harbour/)
    .first()
    .waitFor();
  await page.mouse.move(200, 500);
  // Scrolled far down first, so the search starts from a list that is not at its top.
  await page.mouse.wheel(0, 3000);
  await search(page).click();
  // Typed letter by letter: the list below shrinks, but the field must keep the focus.
  await page.keyboard.type('harbour 11', { delay: 50 });
  await page.getByText('Harbour 1101').hover();
  await page.mouse.wheel(0, 600);
  await button(page, 'More Harbour 1157').waitFor();
  // The distance of the row from the top of the screen, or undefined when it isn't drawn.
  const top = async () => (await page.getByText('Harbour 1157').boundingBox())?.y;
  // Measured only after the scrolling has ended; a moving row would give a number that can't be
  // compared.
  const before = await comesToRest(top);
  expect(before).toBeGreaterThan(0);

  await button(page, 'More Harbour 1157').click();
  await button(page, 'Select').click();
  await page.getByRole('checkbox', { name: 'Harbour 1157', checked: true }).waitFor();
  // Picking turns rows into checkboxes and changes the heading, but the chosen row must stay at
  // the same height.
  await becomes(top, before);

  await page.getByRole('checkbox', { name: 'Harbour 1164' }).click();
  await page.getByRole('heading', { name: '2 selected' }).waitFor();
  await button(page, 'Delete').click();
  await page.getByText('Delete 2 items?').waitFor();
  let left = 2;
  // Fulfilled by the second deletion: left goes from 2 to 1 and then to 0. Other requests don't
  // count, because the method is checked before the subtraction.
  const deleted = page.waitForResponse((answer) => answer.request().method() === 'DELETE' && --left === 0);
  await button(page, 'Delete').last().click();
  await page.getByText('Harbour 1157').waitFor({ state: 'detached' });
  await button(page, /^Harbour 1171/).waitFor();
  // A reload before both answers could break off a deletion.
  await deleted;

  await page.reload();
  await search(page).fill('harbour 11');
  // Shows that the list has loaded, so that "Nothing found" below really speaks of the deleted
  // file.
  await button(page, /^Harbour 1101/).waitFor();
  await search(page).fill('harbour 1157');
  await page.getByText('Nothing found').waitFor();
});

test('what the server keeps comes back; apps of others are added by their link', async () => {
  const page = await app.open('/files');
  const remove = async () => {
    await button(page, 'More Words for rain').click();
    await button(page, 'Remove').click();
  };
  await app.dev('fail', { path: '/apps/saves/*', method: 'DELETE', status: 500 });
  await remove();
  await page.getByText('Action failed, please retry').waitFor();
  // The row must return after the refusal; the second attempt then goes through.
  await button(page, 'More Words for rain').waitFor();
  await remove();
  await page.getByText('Words for rain').waitFor({ state: 'detached' });

  // The number fills the last two digits of the app's id.
  const linkOf = (number: string) =>
    `${app.service.international}/api/apps/view/a3000000-0000-4000-8000-0000000000${number}/`;
  const add = async (link: string) => {
    await page.getByRole('textbox', { name: 'Paste a share link' }).fill(link);
    await button(page, 'Add').click();
  };
  await button(page, 'Sort and filter').click();
  await page.getByText('Shared with you').click();
  await button(page, /^poster.jpg/).waitFor();
  await add(linkOf('13'));
  await page.getByText('This share can’t be added.').waitFor();
  await add(linkOf('11'));
  await button(page, /^Words for rain/).waitFor();
  // This link must also switch to the Apps tab, though a filter was set before.
  await add(linkOf('01'));
  await page.getByRole('tab', { name: 'Apps', selected: true }).waitFor();
  await button(page, /^Tide table/).waitFor();
});

test('without a network nobody is told that there are no files', async () => {
  const page = await app.open('/skills');
  // The page must have loaded before the network goes, or nothing could be opened at all.
  await button(page, /^Slides/)
    .first()
    .waitFor();
  await page.context().setOffline(true);
  await page.getByText('No internet connection').waitFor();
  await button(page, 'Menu').click();
  await button(page, 'Files & creations').click();
  await page.getByRole('tab', { name: 'Docs' }).click();
  await page.getByRole('tab', { name: 'Docs', selected: true }).waitFor();
  await page.getByText('Failed to load').waitFor();
  // Checked once the failure is shown: not knowing the files must not be presented as having none.
  expect(await page.getByText('No docs yet').count()).toBe(0);
  await button(page, 'Browse folders').click();
  await page.getByRole('textbox', { name: 'Search file names' }).waitFor();
  expect(await page.getByText('No files on this computer yet').count()).toBe(0);

  // No tap follows, so the open list has to load by itself.
  await page.context().setOffline(false);
  await button(page, /^report.pdf/)
    .last()
    .waitFor();
  await page.goBack();
  // The page beneath must have recovered, too, not only the one that was in front.
  await button(page, /^notes.md/).waitFor();
});

test('a failed build doesn’t go missing unsaid while the server can’t name the builds', async () => {
  // Many times, so that automatic retries fail as well and the notice stays until the tap.
  await app.dev('fail', { path: '/apps/generate-jobs', status: 500, times: 100 });
  const page = await app.open('/files');
  await page.getByText('Failed to load').waitFor();
  // The failure concerns only the builds; the other files must show all the same.
  await button(page, /^notes.md/).waitFor();
  await app.dev('calm');
  await button(page, 'Retry').click();
  await page.getByText('Generation failed').waitFor();
  await page.getByText('Failed to load').waitFor({ state: 'detached' });
});
