/*
 * Opens files of many kinds and checks what they show, how one moves through them, and what
 * appears when a file, the server or the connection fails. All tests share one page and one chat,
 * which the message "demo files" fills once at the start. Each test begins by loading that chat
 * again, and after it the interceptions are removed and the connection is restored. Files that a
 * test brings itself go through openFromLibrary, which uploads them and opens them from the list
 * of files instead.
 */
import type { Page } from 'playwright-core';
import { PHONE, type RunningApp, runApp } from './app';
import { becomes } from './becomes';
import { untilDone } from './untilDone';

let app: RunningApp;
let page: Page;
/**
 * Known only once the first message was sent; beforeEach relies on beforeAll having set it.
 */
let chat = '';
beforeAll(async () => {
  app = await runApp();
  page = await app.open('/');
  await page.getByLabel('Ask or build anything…').fill('demo files');
  await page.getByRole('button', { name: 'Send', exact: true }).click();
  // A file of the answer is on the page by then, so the address can be expected to carry the id
  // that the next line reads.
  await page.getByRole('button', { name: /^notes/ }).waitFor();
  chat = `${app.service.international}/chat/${new URL(page.url()).searchParams.get('id')}`;
});
beforeEach(() => page.goto(chat));
afterEach(async () => {
  // Intercepting requests disables the browser's cache.
  await page.unrouteAll();
  // Runs after every test, so that one which fails while unplugged doesn't leave the next one
  // offline.
  await app.plugIn();
});
afterAll(() => app.close());

const open = (name: string) => page.getByRole('link', { name, exact: true }).click();
const close = async () => {
  const button = page.getByRole('button', { name: 'Close', exact: true });
  await button.click();
  // Without this wait, the next click could meet the viewer while it is still closing.
  await button.waitFor({ state: 'detached' });
};

test('a document shows the page that is looked at, and its place', async () => {
  await open('handbook.pdf');
  await page.getByText('1 / 12').waitFor();
  // The wheel acts where the pointer is, so the pointer has to be over the document first.
  await page.mouse.move(200, 400);
  await page.mouse.wheel(0, 20_000);
  await page.getByText('12 / 12').waitFor();
});

test('a PDF that the server can’t draw opens in a tab of its own', async () => {
  // Starts like a PDF but ends right after the header, so there is no page to draw.
  await openFromLibrary('torn.pdf', '%PDF-1.7 and no more');
  await page.getByText('Couldn’t preview this file').waitFor();
  const open = page.getByRole('button', { name: 'Open in another app' });
  // The wait for the new tab starts before the click, since the tab could otherwise open before
  // anybody listens.
  await Promise.all([page.waitForEvent('popup'), open.click()]);
});

test('slides turn by keys, and several at once', async () => {
  await open('september.odp');
  await page.getByText('1 / 6').waitFor();
  await page.keyboard.press('ArrowRight');
  await page.getByText('2 / 6').waitFor();
  // One long wheel movement, as from a quick swipe, turns several pages.
  await page.mouse.move(200, 400);
  // Three pages on from page 2 make page 5, all by a single wheel event.
  await page.mouse.wheel(1200, 0);
  await page.getByText('5 / 6').waitFor();
});

test('texts keep what they say, and a file of an archive opens above it', async () => {
  await open('station.json');
  // Too large for a JavaScript number: parsed and printed again, it would read
  // 12345678901234567000.
  await page.getByText('12345678901234567890').waitFor();
  await close();

  await open('logbooks.zip');
  for (const folder of ['2026', 'January']) {
    await page.getByRole('button', { name: folder }).click();
    // A faster second press at the same place counts as a double tap.
    await page.waitForTimeout(400);
  }
  const day = page.getByRole('button', { name: /^day 1\.txt/ });
  await day.click();
  await page.getByText('Nobody came.').waitFor();
  // Escape may close only the text on top; the archive must stay open, or the Makefile below
  // couldn't be clicked.
  await page.keyboard.press('Escape');
  await page.getByRole('button', { name: /^Makefile/ }).click();
  // Compares the raw text, because getByText treats line breaks and tabs like single spaces and
  // wouldn't notice if they were lost.
  await page.waitForFunction(() =>
    document.body.textContent.includes('# Ask the harbour\nboats:\n\tcount *.txt'),
  );
  // The archive and the file above it each have a Close button, and the last one belongs to the
  // file on top.
  await page.getByRole('button', { name: 'Close', exact: true }).last().click();
  // Leads from January back to 2026, where January is listed as a folder again.
  await page.getByText('Up one level').click();
  await page.getByRole('button', { name: /^January/ }).waitFor();
});

test('a page stays where it is, and offers its links', async () => {
  await page.getByRole('button', { name: /^tides/ }).click();
  const tides = page.frameLocator('iframe');
  await tides.getByText('All tides of the year').click();
  await page.getByText('Open harbour.example.com in browser').waitFor();
  // The link only led to an offer outside the frame; the page inside must still be the same.
  expect(await tides.getByText('Tides of the week').count()).toBe(1);
  // Marks the present body, then tries to leave. A page loaded afresh has no such mark, so the
  // wait below passes only once the page was put back, not if it had simply never changed.
  await tides.locator('body').evaluate((body) => {
    body.id = 'left';
    location.href = 'https://elsewhere.example/';
  });
  await tides.locator('body:not(#left)').getByText('Tides of the week').waitFor();
});

test.each([
  ['deleted.pdf', 'This file was deleted'],
  ['expired.pdf', 'File expired'],
  ['broken.zip', 'Can’t read this archive'],
  ['logo.ai', 'Preview isn’t available for this file type'],
])('%s: %s', async (name, notice) => {
  await open(name);
  await page.getByText(notice).waitFor();
});

/**
 * Uploads the content with the access token from the page's local storage, so a page of the app
 * must already be open. It then opens the file from the list, which leaves the shared chat;
 * beforeEach returns there for the next test.
 */
async function openFromLibrary(name: string, content: string | Buffer) {
  const token = await page.evaluate(() => localStorage.getItem('duriv.session.access'));
  const headers = { Authorization: `Bearer ${token}` };
  const library = `${app.service.international}/api/knowledge-base`;
  // The neutral content type says nothing about the file, so its kind has to be told from the name
  // or the bytes.
  const uploaded = await page.request.post(`${library}/upload`, {
    headers,
    multipart: { files: { name, mimeType: 'application/octet-stream', buffer: Buffer.from(content) } },
  });
  await page.goto(`${app.service.international}/files`);
  await page.getByRole('button', { name: new RegExp(`^${name}`) }).click();
  const { files } = await uploaded.json();
  /** Makes a new version on the server, as another device would. */
  return () =>
    page.request.post(`${library}/revisions/restore`, {
      headers,
      data: { file_id: files[0].file_id, version: 1 },
    });
}

// The third entry says where the text must appear, here inside the frame, so a row for another
// kind of file can look elsewhere.
test.each([
  [
    'old page.html',
    Buffer.from('3c6d65746120636861727365743d67626b3e3c703eb8dbbfda3c2f703e', 'hex'),
    (there: Page) => there.frameLocator('iframe').getByText('港口'),
  ],
])('%s, from the library', async (name, content, shown) => {
  await openFromLibrary(name, content);
  await shown(page).waitFor();
});

/**
 * Tries in one page what a file may and may not do. Calculate stores 6 * 7 once the question is
 * confirmed and adds the opacity of a painted pixel, which gives "42, 255". The block of 780
 * pixels without a body margin sets the width that has to be fitted to the screen, and the tall
 * one puts the target of the link far below.
 */
const REPORT = `<!doctype html><style>body { margin: 0 }</style><a href="#part">To the part</a><canvas></canvas>
<form><button>Calculate</button><output id="sum"></output></form>
<button id="leave">Leave</button><p id="answer"></p><div style="width: 780px; height: 2000px"></div><p id="part">The part</p>
<script>
const ground = document.querySelector('canvas').getContext('2d');
ground.fillRect(0, 0, 9, 9);
document.forms[0].onsubmit = () => {
  if (confirm('For all?')) localStorage.setItem('sum', 6 * 7);
  sum.value = localStorage.getItem('sum') + ', ' + ground.getImageData(1, 1, 1, 1).data[3];
  return false;
};
leave.onclick = () => { location = 'https://elsewhere.example/?typed'; };
fetch('https://elsewhere.example/?read').catch(() => { answer.textContent = 'Refused'; });
</script>`;

test('a page in a file draws, asks, calculates, jumps and fits the screen, but can neither ask a server nor leave', async () => {
  const asked: string[] = [];
  // Set up before the file opens, because the page calls fetch as soon as it loads. Requests that
  // get through are noted and answered here.
  await page.route(/elsewhere\.example/, (route) => {
    asked.push(route.request().url());
    return route.fulfill({ body: 'Elsewhere' });
  });
  // Playwright dismisses dialogs that nobody listens for; confirm would then return false and 42
  // would never be stored.
  page.once('dialog', (question) => question.accept());
  await openFromLibrary('report.html', REPORT);
  const report = page.frameLocator('iframe');
  await report.getByText('Refused').waitFor();
  await report.getByRole('button', { name: 'Calculate' }).click();
  await report.getByText('42, 255').waitFor();
  // On a screen 390 pixels wide, for instance, the zoom would have to be 390 / 780 = 0.5.
  await becomes(() => report.locator('body').evaluate((body) => Number(body.style.zoom)), PHONE.width / 780);
  await report.getByRole('link', { name: 'To the part' }).click();
  await report.locator('#part:target').waitFor();
  await report.getByRole('button', { name: 'Leave' }).click();
  await untilDone(page);
  // Covers both the fetch at loading and the attempt to leave, hence checked last.
  expect(asked).toEqual([]);
});

test('without a connection, what was seen before still opens, and the rest comes with the connection', async () => {
  const openTides = async () => {
    await page.getByRole('button', { name: /^tides/ }).click();
    await page.frameLocator('iframe').getByRole('heading').first().waitFor();
    await close();
  };
  const openStation = async () => {
    await open('station.json');
    await page.getByText('12345678901234567890').waitFor();
    await close();
  };
  // Both files are opened once while connected, so that they can be shown again without a
  // connection.
  await openTides();
  await openStation();
  await app.unplug();
  await openTides();
  await openStation();
  // Not opened earlier in this test, so it must fail now.
  await open('tide.log');
  await page.getByText('Couldn’t preview this file').waitFor();
  // Nothing is tapped after this: the open viewer has to load the file by itself.
  await app.plugIn();
  await page.getByText('tide 2.00 m').first().waitFor();
});

test('a file shows by itself though each of its requests fails once', async () => {
  const asked = new Set<string>();
  await page.route(/\/files\/download/, (route) => {
    const address = route.request().url();
    // Counted per address: the first request for each gets status 500, the second goes through. A
    // file that needs several addresses therefore fails at every one of them.
    const isFirst = !asked.has(address);
    asked.add(address);
    return isFirst ? route.fulfill({ status: 500 }) : route.continue();
  });
  await open('berths.xlsx');
  await page.frameLocator('iframe').getByRole('cell').first().waitFor();
  await close();
  await open('handbook.pdf');
  await page.getByText('1 / 12').waitFor();
});
