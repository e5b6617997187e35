import type { Page } from 'playwright-core';
import { SAID_WITHIN_MS } from '@/platform/pages/keptStorage';
import { PHONE, type RunningApp, runApp } from './app';
import { becomes } from './becomes';
import { copiesAll } from './copiesAll';
import { untilDone } from './untilDone';

let app: RunningApp;
let page: Page;
let chat = '';
beforeAll(async () => {
  app = await runApp();
  page = await app.open('/');
  await page.getByLabel('Ask or build anything…').fill('demo files');
  await page.getByRole('button', { name: 'Send', exact: true }).click();
  await page.getByRole('button', { name: /^notes/ }).waitFor();
  chat = `${app.service.international}/chat/${new URL(page.url()).searchParams.get('id')}`;
});
beforeEach(() => page.goto(chat));
afterEach(async () => {
  // A browser whose requests are watched keeps nothing.
  await page.unrouteAll();
  await app.plugIn();
});
afterAll(() => app.close());

const open = (name: string) => page.getByRole('link', { name, exact: true }).click();
const close = async () => {
  const button = page.getByRole('button', { name: 'Close', exact: true });
  await button.click();
  await button.waitFor({ state: 'detached' });
};

test('a document shows the page that is looked at, and its place', async () => {
  await open('handbook.pdf');
  await page.getByText('1 / 12').waitFor();
  await page.mouse.move(200, 400);
  await page.mouse.wheel(0, 20_000);
  await page.getByText('12 / 12').waitFor();
});

test('a PDF that the server can’t draw opens in a tab of its own', async () => {
  await openFromLibrary('torn.pdf', '%PDF-1.7 and no more');
  await page.getByText('Couldn’t preview this file').waitFor();
  const open = page.getByRole('button', { name: 'Open in another app' });
  await Promise.all([page.waitForEvent('popup'), open.click()]);
});

test('slides turn by keys, and several at once', async () => {
  await open('september.odp');
  await page.getByText('1 / 6').waitFor();
  await page.keyboard.press('ArrowRight');
  await page.getByText('2 / 6').waitFor();
  // Three at once, as a quick finger does.
  await page.mouse.move(200, 400);
  await page.mouse.wheel(1200, 0);
  await page.getByText('5 / 6').waitFor();
});

test('texts keep what they say, and a file of an archive opens above it', async () => {
  await open('station.json');
  await page.getByText('12345678901234567890').waitFor();
  await page.locator('[role=heading]:focus').waitFor();
  // To read on.
  await page.keyboard.press('Space');
  await close();

  await open('logbooks.zip');
  for (const folder of ['2026', 'January']) await page.getByRole('button', { name: folder }).click();
  const day = page.getByRole('button', { name: /^day 1\.txt/ });
  await day.click();
  await page.getByText('Nobody came.').waitFor();
  await page.keyboard.press('Escape');
  // Keys go on where they were.
  await day.and(page.locator(':focus')).waitFor();
  await page.getByRole('button', { name: /^Makefile/ }).click();
  await page.waitForFunction(() =>
    document.body.textContent.includes('# Ask the harbour\nboats:\n\tcount *.txt'),
  );
  await page.getByRole('button', { name: 'Close', exact: true }).last().click();
  await page.getByText('Up one level').click();
  await page.getByRole('button', { name: /^January/ }).waitFor();
});

test('a page stays where it is, and offers its links', async () => {
  await page.getByRole('button', { name: /^tides/ }).click();
  const tides = page.frameLocator('iframe').frameLocator('iframe');
  // The page is shrunk to the screen, and a pointer would miss.
  await tides.getByText('All tides of the year').dispatchEvent('click');
  await page.getByText('Open harbour.example.com in browser').waitFor();
  expect(await tides.getByText('Tides of the week').count()).toBe(1);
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

async function openFromLibrary(name: string, content: string | Buffer) {
  const token = await page.evaluate(() => localStorage.getItem('duriv.session.access'));
  const headers = { Authorization: `Bearer ${token}` };
  const library = `${app.service.international}/api/knowledge-base`;
  const uploaded = await page.request.post(`${library}/upload`, {
    headers,
    multipart: { files: { name, mimeType: 'application/octet-stream', buffer: Buffer.from(content) } },
  });
  await page.goto(`${app.service.international}/files`);
  await page.getByRole('button', { name: new RegExp(`^${name}`) }).click();
  const { files } = await uploaded.json();
  /** Makes a new version, as on another device. */
  return () =>
    page.request.post(`${library}/revisions/restore`, {
      headers,
      data: { file_id: files[0].file_id, version: 1 },
    });
}

test.each([
  [
    'old page.html',
    Buffer.from('3c6d65746120636861727365743d67626b3e3c703eb8dbbfda3c2f703e', 'hex'),
    (there: Page) => there.frameLocator('iframe').frameLocator('iframe').getByText('港口'),
  ],
])('%s, from the library', async (name, content, shown) => {
  await openFromLibrary(name, content);
  await shown(page).waitFor();
});

const REPORT = `<a href="#sum">To the sum</a><p style="height: 2000px">
<form onsubmit="if (confirm('For all?')) localStorage.sum = 6 * 7; sum.value = localStorage.getItem('sum'); return false">
<button>Calculate</button></form><output id="sum"></output>
<script>document.addEventListener('submit', (event) => event.preventDefault());</script>`;

test('a page in a file jumps within itself, hears its buttons, keeps things while it is open, and is copied', async () => {
  // The frame around it comes at the second try.
  await page.route('**/sealed.html', (route) => route.abort());
  await openFromLibrary('report.html', REPORT);
  const report = page.frameLocator('iframe').frameLocator('iframe');
  await report.getByRole('link').click();
  await report.locator('#sum:target').waitFor({ state: 'attached' });
  for (const name of ['Calculate', 'OK']) await report.getByRole('button', { name }).click();
  await report.getByText('42').waitFor();
  await page.unroute('**/sealed.html');
  await copiesAll(page, 'To the sum', 'Calculate', '42');
});

const WORKOUTS = `<!doctype html><h1></h1><button onclick="history.pushState({}, '', '?view=log'); show()">Log</button>
<button onclick="history.back()">Last view</button><a href="?view=plan">Plan</a><a href="#rules">Rules</a><p id="rules">Rest on Sundays</p>
<a id="runs" onclick="event.preventDefault(); history.pushState({}, '', this.href); show()">Runs</a><script>
// As routers name their views on a page with a base.
runs.href = window['loca' + 'tion'].href.split('#')[0] + '#/runs';
const show = () => {
  const view = new URLSearchParams(location.search).get('view') || 'home';
  document.querySelector('h1').textContent = view + location.hash;
};
addEventListener('popstate', show);
show();
</script>`;

test('a page in a file has its views in its address, and is gone from the way back when it is closed', async () => {
  await openFromLibrary('workouts.html', WORKOUTS);
  const workouts = page.frameLocator('iframe').frameLocator('iframe');
  const steps = [
    ['button', 'Log', 'log'],
    ['link', 'Rules', 'log#rules'],
    ['button', 'Last view', 'log'],
    ['button', 'Last view', 'home'],
    ['link', 'Plan', 'plan'],
    ['link', 'Rules', 'plan#rules'],
    ['link', 'Runs', 'plan#/runs'],
    ['link', 'Plan', 'plan'],
  ] as const;
  for (const [role, name, view] of steps) {
    await workouts.getByRole(role, { name }).click();
    await workouts.getByRole('heading', { name: view, exact: true }).waitFor();
  }
  await close();
  await page.goBack();
  await page.waitForURL(chat);
});

const LOGBOOK = `<!doctype html><p></p><button onclick="localStorage.log = (localStorage.log || 'Log:') + ' Anna'; show()">Anna</button>
<button onclick="localStorage.log += ' Ben'; location.reload()">Ben</button><script>
const show = () => { document.querySelector('p').textContent = localStorage.log || 'Nobody yet'; };
show();
addEventListener('pagehide', () => { localStorage.log += ' and more'; });
</script>`;

test('a page in a file finds what it has stored, when it begins anew and the next time; another one does not', async () => {
  await openFromLibrary('logbook.html', LOGBOOK);
  const logbook = page.frameLocator('iframe').frameLocator('iframe');
  for (const name of ['Anna', 'Ben']) await logbook.getByRole('button', { name }).click();
  await logbook.getByText('Log: Anna Ben and more').waitFor();
  await close();
  await page.getByRole('button', { name: /^logbook/ }).click();
  await logbook.getByText('Log: Anna Ben and more').waitFor();
  await openFromLibrary('guests.html', LOGBOOK);
  await logbook.getByText('Nobody yet').waitFor();
});

const ALBUM = `<!doctype html><p></p><button onclick="localStorage.album += '&quot;photo'.repeat(300000); show()">Add</button><script>
const show = () => { document.querySelector('p').textContent = localStorage.album.length + ' letters'; };
localStorage.album ??= '';
show();
</script>`;

test('a page in a file keeps as much as in a browser, also what is added in the last moment', async () => {
  await openFromLibrary('album.html', ALBUM);
  const album = page.frameLocator('iframe').frameLocator('iframe');
  for (const size of [1_800_000, 3_600_000]) {
    await album.getByRole('button', { name: 'Add' }).click();
    await album.getByText(`${size} letters`).waitFor();
  }
  await close();
  await page.getByRole('button', { name: /^album/ }).click();
  await album.getByText('3600000 letters').waitFor();
});

const EXPENSES = `<!doctype html><p></p><button onclick="add('Bread')">Bread</button><button onclick="add('Milk')">Milk</button><script>
const show = () => { document.querySelector('p').textContent = 'Paid: ' + (localStorage.paid || ''); };
const add = (thing) => { localStorage.paid = (localStorage.paid || '') + thing + '. '; show(); };
addEventListener('storage', show);
show();
</script>`;

test('what somebody writes in two windows of a page in a file is all there', async () => {
  await openFromLibrary('expenses.html', EXPENSES);
  // It brings along who is signed in, as when somebody duplicates a window.
  const [other] = await Promise.all([
    page.waitForEvent('popup'),
    page.evaluate(() => void window.open('/files')),
  ]);
  await other.getByRole('button', { name: /^expenses/ }).click();
  const [here, there] = [page, other].map((one) => one.frameLocator('iframe').frameLocator('iframe'));
  await there?.getByText('Paid:').waitFor();
  await here?.getByRole('button', { name: 'Bread' }).click();
  await there?.getByText('Paid: Bread.').waitFor();
  await there?.getByRole('button', { name: 'Milk' }).click();
  await here?.getByText('Paid: Bread. Milk.').waitFor();
  await other.close();
  await close();
  await page.getByRole('button', { name: /^expenses/ }).click();
  await here?.getByText('Paid: Bread. Milk.').waitFor();
});

const HARBOUR = `<!doctype html><html data-said=""><head>
<meta http-equiv="Content-Security-Policy" content="default-src 'unsafe-inline' data:">
<link rel="stylesheet" href="data:text/css,table { text-transform: uppercase }"><script>
const say = (text) => { document.documentElement.dataset.said += text + '\\n'; };
say(document.readyState + ', ' + document.body);
addEventListener('DOMContentLoaded', () => say('read'));
</script><script type="module">say('module');</script></head>
<body onload="say('loaded')">
<script>document.body.append('Before the form. ');</script>
<form><button type="button" name="remove" onclick="say(name + ', ' + event.type)">Remove</button></form>
<table><script>for (const berth of ['A', 'B']) document.write('<tr><td>Berth ' + berth);</script></table>
<p id="made"></p>
<script>
made.innerHTML = '<button onclick="say(typeof say)">Made</button><script>say("never");<' + '/script>';
made.firstChild.click();
made.firstChild.dispatchEvent(new Event('click'));
say('last: ' + document.scripts[document.scripts.length - 1].parentNode.localName);
unknown();
</script>
<script>say('goes on');</script>
<a href="javascript:say('link')">Link</a>
<p>© <script>document.write(2026)</script> Harbour office</p>`;

test('a page in a file does what it does in a browser', async () => {
  const plain = await page.context().newPage();
  await plain.setContent(HARBOUR);
  await openFromLibrary('harbour.html', HARBOUR);
  const results = [];
  for (const there of [plain, page.frameLocator('iframe').frameLocator('iframe')]) {
    await there.locator('[data-said*=loaded]').waitFor();
    await there.getByRole('button', { name: 'Remove' }).click();
    await there.getByRole('link').click();
    await there.locator('[data-said*=link]').waitFor();
    const said = await there.locator('html').getAttribute('data-said');
    results.push([said, await there.locator('body').innerText()]);
  }
  await plain.close();
  expect(results[1]).toEqual(results[0]);
});

const BERTHS = `<!doctype html><button onclick="if (confirm('Free all?')) textContent = 'Freed'">Free</button>
<button onclick="window.open('https://harbour.example/map')">Map</button>
<button onclick="location.href = 'https://town.example'">Town</button>
<button onclick="location.href = 'mailto:office@harbour.example?subject=Berth'">Write</button>
<button onclick="go('https://quay.example')">Quay</button>
<button onclick="ask()">Ask</button>
<button onclick="linkTo('https://pier.example').click()">Pier</button>
<button onclick="linkTo('https://lock.example').dispatchEvent(new MouseEvent('click'))">Lock</button>
<form action="https://search.example/boats"><input type="hidden" name="q" value="red & blue"><button>Search</button></form>
<form action="mailto:moor+1@harbour.example?subject=Berth" method="post" enctype="text/plain"><input name="boat" value="Zoë & Co">
<textarea name="wish">2 + 1 nights
Power</textarea><button>Book</button></form>
<form action="mailto:moor+1@harbour.example"><input name="subject" value="A leak"><textarea name="body">At berth 7</textarea><button>Report</button></form>
<form action="mailto:moor+1@harbour.example"><input name="body" type="hidden" value="" id="long"><button onclick="long.value = '港'.repeat(2000)">Complain</button></form>
<form action="https://search.example/here" onsubmit="this.lastChild.textContent += ' on'; return false"><button>Find</button></form>
<button onclick="window['location'] = 'https://harbour.example'">Home</button>
<button onclick="window.showOpenFilePicker ? showOpenFilePicker() : list.click()">Open</button><input type="file" id="list" hidden>
<script>
function go(place) { location = place; }
const linkTo = (href) => Object.assign(document.createElement('a'), { href });
</script><script>
const letter = () => { const location = '港'.repeat(2000); return location.replace('口', ''); };
const ask = () => { location.href = 'mailto:ask@harbour.example?body=' + encodeURIComponent(letter()); };
</script>`;

test('a page in a file gets its answers, leads to other sites, and is there again when it has left', async () => {
  await openFromLibrary('berths.html', BERTHS);
  // One that has left stays for a moment behind the new one.
  const berths = page.frameLocator('iframe').first().frameLocator('iframe');
  const press = (name: string) => berths.getByRole('button', { name, exact: true }).click();
  await press('Free');
  await press('OK');
  await Promise.all([page.waitForEvent('filechooser'), press('Open')]);
  await press('Map');
  await page.getByRole('link', { name: 'harbour.example' }).waitFor();
  for (const name of ['Town', 'Quay', 'Pier', 'Lock']) {
    await press(name);
    await page.getByRole('link', { name: `${name.toLowerCase()}.example` }).waitFor();
  }
  await press('Search');
  const search = page.getByRole('link', { name: 'https://search.example/boats?q=red+%26+blue' });
  await search.waitFor();
  // Searches in the page alone.
  for (const name of ['Find', 'Find on', 'Find on on']) await press(name);
  expect(await search.count()).toBe(1);
  for (const [name, letter] of [
    ['Book', 'subject=Berth&body=boat=Zoë & Co wish=2 + 1 nights Power'],
    ['Report', 'subject=A leak&body=At berth 7'],
  ] as const) {
    await press(name);
    await page.getByRole('link', { name: `moor+1@harbour.example ${letter}`, exact: true }).waitFor();
  }
  await press('Complain');
  await page.getByText('No more than 500 characters fit here').waitFor();
  await press('Write');
  await page.getByRole('link', { name: 'office@harbour.example', exact: true }).waitFor();
  await press('Ask');
  await page.getByRole('link', { name: 'ask@harbour.example', exact: true }).waitFor();
  await berths.getByRole('button', { name: 'Freed' }).waitFor();
  // Nobody waits for last words out of an empty frame: here that would have no end.
  await page.evaluate((longest) => {
    const begin = setTimeout;
    const endless = (act: () => void, ms?: number) => ms !== longest && begin(act, ms);
    Reflect.set(window, 'setTimeout', endless);
  }, SAID_WITHIN_MS);
  await press('Home');
  await berths.getByRole('button', { name: 'Free', exact: true }).click();
});

const CERTIFICATE = `<!doctype html><style>h1 { width: 120px }</style><h1>Ben Holm</h1>
<button onclick="draw()">Draw</button><button onclick="report()">Report</button><script>
const empty = () => document.body.appendChild(document.createElement('iframe'));
const draw = () => {
  const frame = empty();
  const { document: copy } = frame.contentWindow;
  frame.contentWindow.onload = () => {
    const { width } = copy.querySelector('h1').getBoundingClientRect();
    frame.remove();
    document.querySelector('h1').textContent = width + ' wide';
  };
  copy.open();
  copy.write('<html></html>');
  copy.replaceChild(copy.adoptNode(document.documentElement.cloneNode(true)), copy.documentElement);
  copy.close();
};
const report = () => {
  const { document: page } = empty().contentWindow;
  page.write('<p>All is ');
  page.write('paid</p>');
  page.close();
};
</script>`;

test('a page in a file draws itself as a picture by way of an empty frame, and writes into one', async () => {
  await openFromLibrary('certificate.html', CERTIFICATE);
  const certificate = page.frameLocator('iframe').first().frameLocator('iframe');
  await certificate.getByRole('button', { name: 'Draw' }).click();
  await certificate.getByText('120 wide').waitFor();
  await certificate.getByRole('button', { name: 'Report' }).click();
  await certificate.frameLocator('iframe').getByText('All is paid').waitFor();
  expect(await certificate.locator('h1').count()).toBe(1);
});

async function allowKeys() {
  const typeAnyway = page.getByRole('button', { name: 'Type anyway' });
  await typeAnyway.waitFor();
  await typeAnyway.click();
  await typeAnyway.waitFor({ state: 'detached' });
  // The page takes them itself, as soon as it hears of it.
  await page.waitForFunction(() => document.activeElement instanceof HTMLIFrameElement);
}

const ENTRY = `<!doctype html><input aria-label="Boat"><input type="search" aria-label="Find">
<button onclick="localStorage.boat = document.querySelector('input').value">Keep</button>`;

test('what somebody has typed into a page in a file goes only after a question, unless it is kept', async () => {
  const renew = await openFromLibrary('entry.html', ENTRY);
  const entry = page.frameLocator('iframe').first().frameLocator('iframe');
  const boat = entry.getByLabel('Boat');
  const discard = page.getByRole('button', { name: 'Discard' });
  await entry.getByLabel('Find').click();
  await allowKeys();
  await page.keyboard.type('Zoë');
  await close();
  await page.getByRole('button', { name: /^entry/ }).click();
  await boat.click();
  // The app tells the page that it may have the keys.
  await untilDone(page);
  await page.keyboard.type('Zoë');
  // The first one closes what the browser has offered for the field.
  for (const _ of ['for the field', 'for the page']) {
    expect(await discard.count()).toBe(0);
    await page.keyboard.press('Escape');
    await untilDone(page);
  }
  for (const leave of [
    () => page.goBack(),
    () => page.getByRole('button', { name: 'Close', exact: true }).click(),
  ]) {
    await page.getByRole('button', { name: 'Cancel' }).click();
    await discard.waitFor({ state: 'detached' });
    await leave();
    await discard.waitFor();
  }
  await page.getByRole('button', { name: 'Cancel' }).click();
  await renew();
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange', { bubbles: true })));
  await page.getByRole('button', { name: 'Version history: Version 1 · Older version' }).click();
  await page.getByText('Version 2', { exact: true }).click();
  await discard.waitFor();
  await page.getByRole('button', { name: 'Cancel' }).click();
  expect(await boat.inputValue()).toBe('Zoë');
  await entry.getByRole('button', { name: 'Keep' }).click();
  await untilDone(page);
  await page.goBack();
  await boat.waitFor({ state: 'detached' });
});

const LOG = `<!doctype html><input id="research-question" aria-label="Question"><textarea aria-label="Log"></textarea><input aria-label="Knots">
${[1, 2, 3, 4].map((watch) => `<input type="radio" name="watch${watch}" aria-label="Watch ${watch}">`).join('')}
<button onclick="localStorage.theme = 'dark'">Dark</button><a href="mailto:help@harbour.example?subject=Log">Help</a>`;

test('only what is soon there again goes from a page in a file without a question', async () => {
  await openFromLibrary('log.html', LOG);
  const log = page.frameLocator('iframe').first().frameLocator('iframe');
  const discard = page.getByRole('button', { name: 'Discard' });
  const write = async (field: string, words: string) => {
    await log.getByLabel(field).click();
    await page.keyboard.type(words);
  };
  const tick = async (most: number) => {
    for (let watch = 1; watch <= most; watch += 1) await log.getByLabel(`Watch ${watch}`).check();
  };
  await log.getByLabel('Log').click();
  await allowKeys();
  for (const [isAsked, fill] of [
    [false, () => write('Knots', '12.5')],
    [false, () => tick(3)],
    [true, () => tick(4)],
    [true, () => write('Question', 'Why?')],
    [
      true,
      async () => {
        await write('Log', 'Calm\n');
        await log.getByRole('button', { name: 'Dark' }).click();
        await log.getByRole('link', { name: 'Help' }).click();
        const mail = page.getByRole('link', { name: 'help@harbour.example' });
        await mail.waitFor();
        await mail.click();
        await mail.waitFor({ state: 'detached' });
      },
    ],
  ] as const) {
    await fill();
    await untilDone(page);
    const end = page.getByRole('button', { name: 'Close', exact: true });
    await end.click();
    if (isAsked) await discard.click();
    await end.waitFor({ state: 'detached' });
    await page.getByRole('button', { name: /^log.html/ }).click();
  }
});

const MAZE = `<!doctype html><button onclick="requestPointerLock()">Click to play</button><p>Menu</p><script>
const say = (text) => { document.querySelector('p').textContent = text; };
document.addEventListener('pointerlockchange', () => say(document.pointerLockElement ? 'Look around' : 'Paused'));
document.addEventListener('mousemove', ({ movementX }) => document.pointerLockElement && say('Turned by ' + movementX));
</script>`;

test('a game in a file looks around with the mouse; Escape ends that first, then the page', async () => {
  await openFromLibrary('maze.html', MAZE);
  const maze = page.frameLocator('iframe').first().frameLocator('iframe');
  await maze.getByRole('button', { name: 'Click to play' }).click();
  await maze.getByText('Look around').waitFor();
  await page.mouse.move(100, 300);
  await page.mouse.move(130, 300);
  await maze.getByText('Turned by 30').waitFor();
  await page.keyboard.press('w');
  await allowKeys();
  await page.keyboard.press('Escape');
  await maze.getByText('Paused').waitFor();
  await page.keyboard.press('Escape');
  await page.getByRole('button', { name: 'Close', exact: true }).waitFor({ state: 'detached' });
});

test('a drawing fills the page in its file, and Back makes room for the rest', async () => {
  const chart = `<!doctype html><button onclick="chart.requestFullscreen()">Enlarge</button>
<div style="width: 300px; backdrop-filter: blur(4px)"><canvas id="chart" onclick="this.remove()"></canvas></div><p></p>
<script>document.onfullscreenchange = () => { document.querySelector('p').textContent = document.fullscreenElement ? 'Full' : 'Small'; }</script>`;
  await openFromLibrary('chart.html', chart);
  const inside = page.frameLocator('iframe').first().frameLocator('iframe');
  const width = async () => (await inside.locator('canvas').boundingBox())?.width;
  await inside.getByRole('button').click();
  await becomes(width, PHONE.width);
  await page.goBack();
  await inside.getByRole('button').click();
  await becomes(width, PHONE.width);
  await inside.locator('canvas').click();
  await inside.getByText('Small').waitFor();
});

const SKETCH = `<!doctype html><div id="board" style="position: relative; width: 1000px; height: 700px"></div><button>Save</button><script>
board.onpointerdown = ({ clientX, clientY }) => {
  const { left, top } = board.getBoundingClientRect();
  board.innerHTML = '<mark style="position: absolute; width: 1px; height: 1px">';
  Object.assign(board.firstChild.style, { left: clientX - left + 'px', top: clientY - top + 'px' });
};
</script>`;

test('on a page that is wider than the phone, a line is drawn where the finger is', async () => {
  await openFromLibrary('sketch.html', SKETCH);
  const sketch = page.frameLocator('iframe').frameLocator('iframe');
  await becomes(() => sketch.locator('body').evaluate(() => innerWidth >= 1000), true);
  // It comes above the page, which moves.
  await page.getByText("This page isn't ours").waitFor();
  await page.touchscreen.tap(300, 250);
  const { x = 0, y = 0 } = (await sketch.locator('mark').boundingBox()) ?? {};
  expect([Math.round(x), Math.round(y)]).toEqual([300, 250]);
});

const DASHBOARD = `<!doctype html><style>table { width: 690px } @media (max-width: 600px) { nav { display: none } }</style>
<nav>Menu</nav><h1>Sales</h1><table><tr><td>North<td>South</table><script>
onload = () => setTimeout(() => { document.querySelector('h1').textContent = innerWidth + ' wide'; }, 500);
</script>`;

test('a page with a layout for phones keeps it, and only its wide table is scrolled', async () => {
  await openFromLibrary('dashboard.html', DASHBOARD);
  const dashboard = page.frameLocator('iframe').frameLocator('iframe');
  await dashboard.getByText(`${PHONE.width} wide`).waitFor();
  expect(await dashboard.getByText('Menu').isVisible()).toBe(false);
});

const TIMETABLE = `<!doctype html><style>@media (min-width: 600px) { p { width: 900px } }</style><p>Ferries</p>`;

test('a page that fits the phone still does when the phone was turned twice', async () => {
  await openFromLibrary('timetable.html', TIMETABLE);
  const body = page.frameLocator('iframe').frameLocator('iframe').locator('body');
  const shownWidth = () => body.evaluate(() => innerWidth);
  await becomes(shownWidth, PHONE.width);
  await page.setViewportSize({ width: PHONE.height, height: PHONE.width });
  await becomes(async () => (await shownWidth()) > 900, true);
  await page.setViewportSize(PHONE);
  await becomes(shownWidth, PHONE.width);
});

test('without a connection, what was seen before still opens, and the rest comes with the connection', async () => {
  const openTides = async () => {
    await page.getByRole('button', { name: /^tides/ }).click();
    await page.frameLocator('iframe').frameLocator('iframe').getByRole('heading').first().waitFor();
    await close();
  };
  const openStation = async () => {
    await open('station.json');
    await page.getByText('12345678901234567890').waitFor();
    await close();
  };
  await openTides();
  await openStation();
  await app.unplug();
  await openTides();
  await openStation();
  await open('tide.log');
  await page.getByText('Couldn’t preview this file').waitFor();
  await app.plugIn();
  await page.getByText('tide 2.00 m').first().waitFor();
});

test('a file shows by itself though each of its requests fails once', async () => {
  const asked = new Set<string>();
  await page.route(/\/files\/download/, (route) => {
    const address = route.request().url();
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
