/*
 * Checks the lines that sum up an assistant's steps, and what they open into. The demo scripts are
 * started by writing "demo" and a name, and ask returns once the reply is over. The same lines are
 * then compared after a reload and on a second page, so that a live reply and a stored one can't
 * drift apart.
 */
import type { Page } from 'playwright-core';
import { type RunningApp, runApp } from './app';
import { becomes } from './becomes';
import { untilReplied } from './untilReplied';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
  await app.dev('speed', { characters_per_second: 2000 });
});
afterAll(() => app.close());

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

/** The lines of steps and thoughts as a screen reader speaks them. */
const linesOf = (page: Page) =>
  page
    .locator('[aria-expanded][aria-label]:not([aria-label^="Computers"], [aria-label="Credits used"])')
    .filter({ visible: true })
    .evaluateAll((lines) => lines.map((line) => line.getAttribute('aria-label')));

async function ask(page: Page, text: string) {
  await page.getByLabel('Ask or build anything…').fill(text);
  // The click is handed over as a function, so that untilReplied itself decides when the message
  // is sent.
  await untilReplied(page, () => button(page, 'Send').click());
}

// Each row holds the script, the lines right after the reply, and the lines after further
// messages. The last is left out where nothing changes and then defaults to the second.
test.each<[script: string, lines: string[], answered?: string[]]>([
  ['steps', ['Read 2 files', 'Ran 2 commands, ran 3 searches, read 1 file']],
  ['agents', ['Ran 1 agent, ran 1 workflow, ran 1 expert task']],
  // Once the user has written again, the browser no longer waits, but the approval does.
  ['wait', ['Used 2 tools · Waiting for you 2'], ['Used 2 tools · Waiting for you 1']],
  [
    'chores',
    [
      'Deleted a memory: Berth 12',
      'Deleted scheduled task: Morning brief',
      'Searched RedNote “harbour”',
      'Saved file: berths.csv',
    ],
  ],
])(
  'what demo %s did reads the same when it is over, later, and elsewhere',
  async (script, lines, answered = lines) => {
    const page = await app.open('/');
    await ask(page, `demo ${script}`);
    // Compares the whole list, so an extra line or another order fails as well.
    await becomes(() => linesOf(page), lines);
    await page.reload();
    await button(page, lines[0] ?? '').waitFor();
    await becomes(() => linesOf(page), lines);

    // Three more exchanges push the tested reply back in the chat before it is opened elsewhere.
    for (const text of ['demo drop', 'demo drop', 'demo drop']) await ask(page, text);
    const id = new URL(page.url()).searchParams.get('id');
    // A page 3000 pixels high leaves room for the older reply without scrolling.
    const elsewhere = await app.open(`/chat/${id}`, { size: { width: 390, height: 3000 } });
    for (const line of answered) await button(elsewhere, line).waitFor();
  },
);

test('a step opens into what came of it, also inside an agent', async () => {
  const page = await app.open('/');
  await ask(page, 'demo steps');
  await button(page, 'Ran 2 commands, ran 3 searches, read 1 file').click();
  // A read that failed must open into its reason.
  await button(page, 'Read file: 2020.csv').click();
  await page.getByText('No such file').waitFor();

  await ask(page, 'demo agents');
  await button(page, 'Ran 1 agent, ran 1 workflow, ran 1 expert task').click();
  await button(page, 'Ran agent: Find harbour statistics').click();
  // Three levels deep: the summary, the agent within it, and a step of that agent.
  await button(page, 'Read a web page: harbour.example.com').click();
  await page.getByText('84 boats in winter, counted since 1998.').waitFor();
});
