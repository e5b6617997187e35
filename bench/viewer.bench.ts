/*
 * Uploads a short and a long file to a seeded chat, sends a message that links to both, and times
 * how long each takes to open in the viewer. Uploading and sending happen once; the rounds then
 * open and close the two files in turn. The ratio of the fastest times is the result.
 */
import type { Page } from 'playwright-core';
import type { RunningApp } from '../e2e/app';
import type { Bench } from '../scripts/bench';
import { SEEDED_CHATS } from '../service/chats/seeds/seedIds';
import { withApp } from './withApp';

const ROUNDS = 5;
const LINE = 'The harbour master writes one line after another.\n';

async function upload(app: RunningApp, page: Page, name: string, content: string): Promise<string> {
  // Read from the page's storage, so the app must have been opened in it with a session.
  const token = await page.evaluate(() => localStorage.getItem('duriv.session.access'));
  const form = new FormData();
  form.append('files', new Blob([content]), name);
  const files = `/api/sandbox/${SEEDED_CHATS.samples}/files`;
  const answer = await fetch(`${app.service.international}${files}/upload`, {
    method: 'POST',
    headers: { Authorization: `Bearer ${token}` },
    body: form,
  });
  const { files: stored } = await answer.json();
  return `[${name}](${files}/download?path=${encodeURIComponent(stored[0].path)})`;
}

async function openingTime(page: Page, name: string): Promise<number> {
  const startedAt = performance.now();
  await page.getByRole('link', { name }).last().click();
  await page.getByText(`Begin of ${name}`).waitFor();
  const time = performance.now() - startedAt;
  await page.getByRole('button', { name: 'Close' }).click();
  // Waits until the text is gone, since the next opening of the same file would otherwise find it
  // at once.
  await page.getByText(`Begin of ${name}`).waitFor({ state: 'detached' });
  return time;
}

const longTextRatio = (ending: string, line: string, few: number, many: number) =>
  withApp(async (app) => {
    const page = await app.open(`/chat/${SEEDED_CHATS.samples}`);
    const [short, long] = [`short.${ending}`, `long.${ending}`];
    // The first line carries the file's name, which tells `openingTime` that the right file is
    // showing.
    const text = (name: string, count: number) => `Begin of ${name}\n\n${line.repeat(count)}`;
    const links = [
      await upload(app, page, short, text(short, few)),
      await upload(app, page, long, text(long, many)),
    ];
    await page.locator('textarea').last().fill(links.join(' and '));
    await page.getByRole('button', { name: 'Send', exact: true }).click();
    // The rounds begin after the answer has come, so that its arrival doesn't disturb the times.
    await page.getByText('This machine has no model of its own').last().waitFor();
    let [fastShort, fastLong] = [Number.POSITIVE_INFINITY, Number.POSITIVE_INFINITY];
    for (let round = 0; round < ROUNDS; round += 1) {
      fastShort = Math.min(fastShort, await openingTime(page, short));
      fastLong = Math.min(fastLong, await openingTime(page, long));
    }
    return fastLong / fastShort;
  });

const benches: Bench[] = [
  {
    name: 'opening a text of 2,000,000 characters against one of 20,000',
    limit: 3,
    // The line has 50 characters with its line break: 400 of them make 20,000, and 40,000 make
    // 2,000,000.
    run: () => longTextRatio('txt', LINE, 400, 40_000),
  },
  {
    name: 'opening a list of 20,000 numbers against one of 2,000',
    limit: 8,
    // Ten times the lines may take at most eight times as long.
    run: () => longTextRatio('md', '- 1\n', 2000, 20_000),
  },
];

export default benches;
