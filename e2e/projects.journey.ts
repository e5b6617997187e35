/*
 * Checks projects from their creation to their deletion: instructions, texts, files, and the chats
 * that belong to them. All tests share one app, and the speed of replies is set before each of
 * them. Requests are made to fail, lose their answer or take long just before the click that sends
 * them, and the page then has to recover. A second page on the same app plays another device,
 * which has to notice changes or clash with them.
 */
import { SEEDED_CHATS } from '@service/chats/seeds/seedIds';
import { SEEDED_PROJECTS } from '@service/projects/seedIds';
import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';
import { becomes } from './becomes';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
// At 20,000 characters per second a reply is written almost at once, so the tests don't spend
// their time waiting for text.
beforeEach(() => app.dev('speed', { characters_per_second: 20_000 }));
afterAll(() => app.close());

/**
 * Unlike a helper that picks one match, this leaves the choice to the caller: a click or wait
 * throws when the name fits several buttons, hence the first() and last() below.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });
/**
 * The content follows from the name: beds.txt holds "About beds.txt".
 */
const file = (name: string) => ({ name, mimeType: 'text/plain', buffer: Buffer.from(`About ${name}`) });

/**
 * Stops after the click and waits for nothing, because a project made from a chat's menu doesn't
 * lead to the project's heading.
 */
async function nameProject(page: Page, name: string) {
  await button(page, 'New project').click();
  await page.getByLabel('What are you working on?').fill(name);
  await button(page, 'Create project').click();
}

async function makeProject(page: Page, name: string) {
  await nameProject(page, name);
  await page.getByRole('heading', { name }).waitFor();
}

test('a new project gets instructions, a text and files, and its chats go by them', async () => {
  const page = await app.open('/projects');
  await makeProject(page, 'Moon garden');

  await button(page, /^Instructions/).click();
  const instructions = page.getByRole('textbox', { name: 'Instructions' });
  await instructions.fill('Mention the moon.');
  // Leaving by mistake keeps the text.
  await page.goBack();
  // The editor has to be gone before the reload, or the reload would test the editor's own page
  // and not the return to it.
  await instructions.waitFor({ state: 'detached' });
  await page.reload();
  await button(page, /^Instructions/).click();
  // The draft may be filled in after the field is drawn, so the value is polled and not read once.
  await becomes(() => instructions.inputValue(), 'Mention the moon.');
  await button(page, 'Save').click();
  // The row's accessible name goes on with the saved text, which makes it a check of what was
  // stored.
  await button(page, /^Instructions Mention the moon/).waitFor();

  await button(page, /^Files/).click();
  await button(page, 'Add').first().click();
  await button(page, 'Add text content').click();
  await page.getByRole('textbox', { name: 'Title' }).fill('Seeds');
  await page.getByRole('textbox', { name: 'Content' }).fill('Evening primrose, moonflower');
  // The text is saved, but the answer is lost.
  await app.dev('fail', { path: '/projects/*/text', method: 'POST', drop: 1 });
  await button(page, 'Add').last().click();
  await button(page, /^Seeds.txt/)
    .first()
    .waitFor();

  await button(page, 'Add').click();
  await button(page, 'Choose from library').click();
  await page.getByRole('checkbox').first().click();
  // The first try is refused. "Add 1" must still be there with the same file ticked, so that a
  // second press is enough.
  await app.dev('fail', { path: '/projects/*/files', method: 'POST', status: 400 });
  await button(page, 'Add 1').click();
  await page.getByText('Failed to save').waitFor();
  await button(page, 'Add 1').click();
  await button(page, 'Add 1').waitFor({ state: 'detached' });

  const upload = { path: '/knowledge-base/upload', method: 'POST' };
  await app.dev('fail', { ...upload, status: 400 });
  const addFiles = async (names: readonly string[]) => {
    const chooser = page.waitForEvent('filechooser');
    await button(page, 'Add').click();
    await button(page, 'Upload files').click();
    await (await chooser).setFiles(names.map(file));
  };
  // The one refusal ordered above meets the first upload, bad.txt. The message has to name that
  // file, and the other two must get through all the same.
  await addFiles(['bad.txt', 'beds.txt', 'paths.txt']);
  await page.getByText('Failed to save: bad.txt').waitFor();
  await button(page, /^paths.txt/)
    .first()
    .waitFor();
  await button(page, /^beds.txt/)
    .first()
    .waitFor();

  // The reload interrupts an upload, which then starts again.
  for (const delayMs of [0, 5000]) await app.dev('fail', { ...upload, delayMs });
  // The two delays are used up in order: tools.txt goes up at once, shed.txt is held for five
  // seconds. Once tools.txt is listed, the reload hits the second upload.
  await addFiles(['tools.txt', 'shed.txt']);
  await button(page, /^tools.txt/)
    .first()
    .waitFor();
  await page.reload();
  // Six are Seeds.txt, the one from the library, beds.txt, paths.txt, tools.txt and shed.txt. The
  // refused bad.txt must not count.
  await button(page, /^Files 6 files/).waitFor();
  const { pathname, search } = new URL(page.url());
  // Opened while the project has no chats, so the chat that is started next has to appear on this
  // page without a reload.
  const other = await app.open(pathname + search);
  await other.getByText('No chats yet').waitFor();
  await button(page, 'New chat').first().click();
  await page.getByLabel('Ask or build anything…').fill('What shall I plant?');
  await button(page, 'Send').click();
  // The reply repeats the project's name, instructions and files, which shows that the chat was
  // given all of them.
  await page.getByText('I follow the instructions of Moon garden: Mention the moon.').waitFor();
  await page
    .getByText('I know its files: Seeds.txt, notes.md, beds.txt, paths.txt, tools.txt, shed.txt.')
    .waitFor();
  await button(other, /^What shall I plant/).waitFor();
});

test('instructions that another device has saved meanwhile are not lost', async () => {
  const path = `/project?id=${SEEDED_PROJECTS[0]}`;
  const [phone, tablet] = [await app.open(path), await app.open(path)];
  const write = async (page: Page, text: string) => {
    await button(page, /^Instructions/).click();
    await page.getByRole('textbox', { name: 'Instructions' }).fill(text);
  };
  // Both pages fill in their text before either saves. The tablet saves first, so the phone's save
  // starts from instructions that are no longer current.
  await write(phone, 'Mention the sea.');
  await write(tablet, 'Be brief.');
  await button(tablet, 'Save').click();
  await button(tablet, /^Instructions Be brief/).waitFor();
  await button(phone, 'Save').click();
  // Joins the texts in the editor with the stored one first: "Be brief." and then "Mention the
  // sea." Nothing is stored until Save is pressed again.
  await button(phone, 'Keep both texts').click();
  await button(phone, 'Save').click();
  await button(phone, /^Instructions Be brief. Mention the sea/).waitFor();
});

test('picked chats leave their project or are deleted; a deleted project takes the others along', async () => {
  const page = await app.open('/projects');
  await button(page, /^Lisbon/).click();
  // Excludes numbered copies such as "Trip to Lisbon 2", but not "Trip to Lisbon 4h ago".
  const chat = (title: string) => page.getByRole('button', { name: new RegExp(`^${title}(?! \\d+( |$))`) });
  // The right click opens the menu from which picking starts, with this chat already picked. The
  // checkbox adds a second one, so two chats leave the project together.
  await chat('Names for a boat').click({ button: 'right' });
  await button(page, 'Select').click();
  await page.getByRole('checkbox', { name: /^Birthday speech/ }).click();
  await button(page, 'Remove from project').click();
  await chat('Names for a boat').waitFor({ state: 'detached' });
  await chat('Trip to Lisbon').waitFor();

  await page.goto(`${app.service.international}/projects`);
  await button(page, /^Lisbon/).click({ button: 'right' });
  // This page has the project open while it is deleted elsewhere, and must get to the list of
  // projects by itself.
  const other = await app.open(`/project?id=${SEEDED_PROJECTS[0]}`);
  await other.getByRole('heading', { name: 'Lisbon' }).waitFor();
  await button(page, 'Delete project').click();
  await button(page, 'Delete').click();
  await button(page, /^Lisbon/).waitFor({ state: 'detached' });
  await other.getByLabel('Search projects').waitFor();
  await button(page, 'Menu').click();
  // This chat left the project before the deletion and must still be there; "Trip to Lisbon"
  // stayed in it and must be gone.
  await chat('Names for a boat').first().waitFor();
  await chat('Trip to Lisbon').waitFor({ state: 'detached' });
});

test('a chat goes into a new project from its own menu, which begins with that', async () => {
  const page = await app.open(`/search-chat/${SEEDED_CHATS.birds}`, { size: { width: 360, height: 640 } });
  await button(page, 'More').click();
  await button(page, 'Add to project').click();
  const list = page.getByRole('dialog', { name: 'Projects' });
  // Both boxes are read together, so that a sheet still sliding in doesn't shift one against the
  // other between two reads.
  const [heading, first] = await Promise.all([
    list.getByRole('heading').boundingBox(),
    button(page, 'New project').last().boundingBox(),
  ]);
  // A missing button gives undefined and fails the comparison, whereas a missing heading counts as
  // 0.
  expect(first?.y).toBeGreaterThan(heading?.y ?? 0);
  await nameProject(page, 'Herons');
  await button(page, 'Create project').waitFor({ state: 'detached' });
  await button(page, 'More').click();
  // The entry has changed from "Add" to "Change", which shows that the chat now belongs to a
  // project.
  await button(page, 'Change project').waitFor();
});
