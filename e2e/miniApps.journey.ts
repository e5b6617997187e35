import { buffer } from 'node:stream/consumers';
import type { Locator, Page, Route } from 'playwright-core';
import { PHONE, type RunningApp, runApp } from './app';
import { becomes } from './becomes';
import { copiesAll } from './copiesAll';
import { untilDone } from './untilDone';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp({ framesApart: true });
});
afterAll(() => app.close());

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });
/** The page of the app that runs: it stands in a frame inside a frame. */
const appPage = (page: Page) => page.frameLocator('iframe').last().frameLocator('iframe');
/** A frame goes with its page: whoever waits in it has to look anew. */
async function shows(part: Locator) {
  while (!(await part.isVisible().catch(() => false))) await part.page().waitForTimeout(50);
}
async function follow(page: Page, name: string) {
  const link = appPage(page).getByRole('link', { name });
  await shows(link);
  await link.click();
}
const heading = (page: Page, name: string | RegExp) => appPage(page).getByRole('heading', { name });
const bringPage = (page: Page, address: RegExp | string, body: string) =>
  page.context().route(address, (route) => route.fulfill({ contentType: 'text/html', body }));
/** In place of whatever app is opened. */
const bringApp = (page: Page, body: string) => bringPage(page, /\/apps\/view\//, body);

async function openFromFiles(page: Page, title: string) {
  await page.getByRole('button', { name: title }).first().click();
}

test('an app opens from the files tab, leads to its pages and to other apps, and is left again', async () => {
  const page = await app.open('/files');
  await openFromFiles(page, 'Notebook');
  await shows(heading(page, 'Notebook'));
  await appPage(page).getByLabel('Note').fill('Bread');
  await follow(page, 'Older notes');
  await shows(appPage(page).getByText('Buy bread'));
  await follow(page, 'Back to the notebook');
  await follow(page, 'Another site');
  await follow(page, 'Play Racer');

  // It has the whole screen to itself.
  await shows(heading(page, 'Racer'));
  await button(page, 'Exit full screen').click();
  await button(page, 'Full screen').click();
  await page.goBack();
  await button(page, 'Back').last().click();
  await shows(heading(page, 'Notebook'));
  await button(page, 'Back').last().click();
  await button(page, 'Notebook').first().waitFor();
});

test('what somebody writes in an app is there on its next page, and the next time', async () => {
  const page = await app.open('/files');
  await bringApp(
    page,
    `<h1>List</h1><input id="field" aria-label="Thing"><button onclick="localStorage.list = field.value; show()">Add</button>
<button onclick="location.reload()">Start over</button><a href="javascript:history.go(-1)">Back</a><a href="notes.html?page=2" onclick="localStorage.list += ' and milk'">Next</a><p id="list"></p>
<script>const show = () => { list.textContent = 'To buy: ' + localStorage.list; }; show();
document.cookie = 'page=' + (new URLSearchParams(location.search).get('page') ?? 1);
document.querySelector('h1').textContent = document.cookie;</script>`,
  );
  await openFromFiles(page, 'Helper');
  const press = (name: string) => appPage(page).getByRole('button', { name }).click();
  await appPage(page).getByLabel('Thing').fill('</script>bread');
  await press('Add');
  await press('Start over');
  await shows(appPage(page).getByText('To buy: </script>bread'));
  await follow(page, 'Next');
  await shows(appPage(page).getByText('bread and milk'));
  await follow(page, 'Back');
  await shows(appPage(page).getByText('page=1'));
  await page.goBack();
  await openFromFiles(page, 'Helper');
  await shows(appPage(page).getByText('bread and milk'));
  await page.goBack();
  await openFromFiles(page, 'Notebook');
  await shows(appPage(page).getByText('To buy: undefined'));
});

test('an app may store something as it is left, and its fields are still filled in for who comes back', async () => {
  const page = await app.open('/files');
  await bringApp(
    page,
    `<h1>Wishes</h1><input aria-label="Wish" oninput="known.value = value"><output id="known"></output><a href="terms.html">Terms</a><button onclick="history.back()">Go back</button><p></p><script>
addEventListener('pageshow', () => { document.querySelector('p').textContent = 'Left: ' + localStorage.left; });
addEventListener('pagehide', () => { localStorage.left = (localStorage.left || '') + 'I'; });
</script>`,
  );
  await openFromFiles(page, 'Words for rain');
  const wish = appPage(page).getByLabel('Wish');
  await shows(appPage(page).getByText('Left: undefined'));
  await wish.fill('A kite');
  await follow(page, 'Terms');
  await shows(appPage(page).getByText(/Left: I$/));
  expect(await wish.inputValue()).toBe('');
  await appPage(page).getByRole('button', { name: 'Go back' }).click();
  await shows(appPage(page).getByText(/Left: II$/));
  expect(await wish.inputValue()).toBe('A kite');
  expect(await appPage(page).getByRole('status').textContent()).toBe('A kite');
  await page.goBack();
  await openFromFiles(page, 'Words for rain');
  await shows(appPage(page).getByText(/Left: III$/));
});

test('Back in the browser leads from the next page of an app to what somebody has written, then out', async () => {
  const page = await app.open('/files');
  await bringApp(page, '<h1>Wishes</h1><input aria-label="Wish"><a href="terms.html">Terms</a>');
  await bringPage(page, '**/terms.html', '<meta http-equiv="refresh" content="0; url=rules.html">');
  const rules = '<h1>The rules</h1><a href="../a3000000-0000-4000-8000-000000000006">Notebook</a>';
  await bringPage(page, '**/rules.html', rules);
  await openFromFiles(page, 'Helper');
  const wish = appPage(page).getByLabel('Wish');
  await wish.fill('A kite');
  await follow(page, 'Terms');
  await shows(heading(page, 'The rules'));
  await page.keyboard.press('Escape');
  // The way back is still there for who has looked at another app meanwhile.
  await follow(page, 'Notebook');
  await shows(wish);
  await button(page, 'Back').last().click();
  await shows(heading(page, 'The rules'));
  await page.waitForFunction(() => history.state.layers);
  await page.goBack();
  await shows(wish);
  await becomes(() => wish.inputValue(), 'A kite');
  await page.goBack();
  await page.locator('iframe').waitFor({ state: 'detached' });
  await button(page, 'Helper').first().waitFor();
});

test('Back leads to an app as it was left: with rows that were added, what its scripts know, and what they store late', async () => {
  const page = await app.open('/files');
  await bringApp(
    page,
    `<h1>Audio books</h1><div id="rows"></div><button id="add">Add a row</button><a href="terms.html">Terms</a><p></p><script>
const order = [];
let saving;
add.onclick = () => {
  const row = Object.assign(document.createElement('input'), { ariaLabel: 'Row ' + (order.push('') - 1) });
  row.oninput = () => {
    order[row.ariaLabel.slice(4)] = row.value;
    clearTimeout(saving);
    saving = setTimeout(() => { localStorage.order = order; }, 1000);
  };
  rows.append(row);
};
const show = () => { document.querySelector('p').textContent = 'To send: ' + order + ', agreed: ' + [localStorage.agreed, sessionStorage.agreed]; };
addEventListener('pageshow', show);
document.querySelector('h1').textContent += ' after ' + localStorage.order;
</script>`,
  );
  const terms = `<h1>Our terms</h1><button onclick="localStorage.agreed = sessionStorage.agreed = 'yes'; history.back()">I agree</button>`;
  await bringPage(page, '**/terms.html', terms);
  await openFromFiles(page, 'Helper');
  await shows(heading(page, 'Audio books after undefined'));
  for (const [row, what] of ['Dune', 'Emma'].entries()) {
    await appPage(page).getByRole('button', { name: 'Add a row' }).click();
    await appPage(page).getByLabel(`Row ${row}`).fill(what);
  }
  await follow(page, 'Terms');
  await shows(heading(page, 'Our terms'));
  // Until the page before it has stored the order.
  const before = page.frameLocator('iframe').first().frameLocator('iframe').locator('html');
  await becomes(() => before.evaluate(() => localStorage.order), 'Dune,Emma');
  await appPage(page).getByRole('button', { name: 'I agree' }).click();
  await shows(appPage(page).getByText('To send: Dune,Emma, agreed: yes,yes'));
  expect(await appPage(page).getByLabel('Row 1').inputValue()).toBe('Emma');
  await page.goBack();
  await openFromFiles(page, 'Helper');
  await shows(heading(page, 'Audio books after Dune,Emma'));
});

test('Back leads to what a later page has stored, and a page that leads to itself begins anew', async () => {
  const page = await app.open('/files');
  await bringApp(
    page,
    `<h1>Notes</h1><textarea aria-label="Notes" oninput="localStorage.notes = value"></textarea><input aria-label="Search" type="search"><a href="add.html">Add</a><script>
document.querySelector('textarea').value = localStorage.notes || '';
</script>`,
  );
  const add = `<h1>One more</h1><p></p><input aria-label="Note"><button onclick="
localStorage.notes += ', ' + document.querySelector('input').value; location.href = 'add.html'">Add it</button><a href="add.html#end">To the end</a><p id="end"></p><script>
document.querySelector('p').textContent = localStorage.notes;
</script>`;
  await bringPage(page, '**/add.html', add);
  await openFromFiles(page, 'Helper');
  const notes = appPage(page).getByLabel('Notes');
  await notes.fill('Say "hello"');
  await appPage(page).getByLabel('Search').fill('hello');
  await follow(page, 'Add');
  await shows(heading(page, 'One more'));
  for (const [note, shown] of [
    ['call Ben', 'Say "hello", call Ben'],
    ['buy tea', 'Say "hello", call Ben, buy tea'],
  ] as const) {
    await appPage(page).getByLabel('Note').fill(note);
    await follow(page, 'To the end');
    await appPage(page).getByRole('button', { name: 'Add it' }).click();
    await shows(appPage(page).getByText(shown, { exact: true }));
    expect(await appPage(page).getByLabel('Note').inputValue()).toBe('');
  }
  await page.goBack();
  await becomes(() => notes.inputValue(), 'Say "hello", call Ben, buy tea');
});

test('who comes back to a form finds it filled in, and so does what listens to it', async () => {
  const page = await app.open('/files');
  // No page with a sound sleeps, and frameworks draw late. They take a value that was set past them for an old one.
  const order = `<h1>Order</h1><audio></audio><form></form><div contenteditable role="textbox" aria-label="Greeting"></div><p></p><a href="terms.html">Terms</a><script>
addEventListener('load', () => setTimeout(() => {
  const form = document.querySelector('form');
  form.innerHTML = '<input aria-label="Name"><label><input type="checkbox">Gift</label><select aria-label="Next"><option>Here<option>terms.html</select>';
  const [name, gift, next] = form;
  const { get, set } = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value');
  let known = '';
  Object.defineProperty(name, 'value', { get, set(value) { known = value; set.call(this, value); } });
  const tell = (words) => document.querySelector('p').append(words);
  name.onchange = () => name.value !== known && tell('For ' + name.value);
  gift.onclick = () => tell(', as a gift');
  next.onchange = () => { location.href = next.value; };
}));</script>`;
  await bringApp(page, order);
  await bringPage(page, '**/terms.html', '<h1>Our terms</h1>');
  await openFromFiles(page, 'Helper');
  await appPage(page).getByLabel('Name').fill('Ben');
  await appPage(page).getByLabel('Gift').check();
  const greeting = appPage(page).getByLabel('Greeting');
  await greeting.press('ControlOrMeta+b');
  await greeting.pressSequentially('All the best');
  await appPage(page).getByLabel('Next').press('ArrowDown');
  await shows(heading(page, 'Our terms'));
  await page.goBack();
  await shows(appPage(page).getByText('For Ben, as a gift'));
  expect(await greeting.innerHTML()).toBe('<b>All the best</b>');
  await follow(page, 'Terms');
  await shows(heading(page, 'Our terms'));
});

test('a link leads to its place on another page of an app, which may begin anew without a trace on others', async () => {
  const page = await app.open('/files');
  await bringApp(
    page,
    '<h1>Notes</h1><button onclick="this.after(\'Bread\')">Add</button><a href="note.html#3">Note 3</a>',
  );
  const note = `<h1></h1><button onclick="location.reload()">Refresh</button><p style="height: 200vh"></p><h2 id="3">Tea</h2><p style="height: 200vh"></p><script>
document.querySelector('h1').textContent = 'Note ' + location.hash;</script>`;
  await bringPage(page, '**/note.html', note);
  await openFromFiles(page, 'Helper');
  await appPage(page).getByRole('button', { name: 'Add' }).click();
  await follow(page, 'Note 3');
  await shows(heading(page, 'Note #3'));
  const place = heading(page, 'Tea');
  await becomes(() => place.evaluate((one) => Math.abs(one.getBoundingClientRect().top) < 1), true);
  await place.evaluate((one) => one.append(' of yesterday'));
  await appPage(page).getByRole('button', { name: 'Refresh' }).click();
  await shows(heading(page, /^Tea$/));
  await page.goBack();
  await shows(appPage(page).getByText('Bread'));
});

test('who goes back in a form finds each of its pages as they left it, though all have stored their part', async () => {
  const page = await app.open('/files');
  const part = (
    name: string,
    next: string,
    fields: string,
  ) => `<h1>${name}</h1><form>${fields}<button>Next</button></form><script>
document.querySelector('form').onsubmit = () => {
  const order = JSON.parse(localStorage.getItem('order') || '{}');
  localStorage.setItem('order', JSON.stringify({ ...order, ...Object.fromEntries(new FormData(document.forms[0])) }));
  location.href = '${next}';
  return false;
};</script>`;
  const guests =
    '<input name="who" aria-label="Name"><label><input type="radio" name="meal" value="pie">Pie</label>';
  await bringApp(page, part('Guests', 'place.html', guests));
  await bringPage(
    page,
    '**/place.html',
    part('Place', 'end.html', '<input name="street" aria-label="Street">'),
  );
  await bringPage(page, '**/end.html', '<h1>All right?</h1>');
  await openFromFiles(page, 'Helper');
  const next = () => appPage(page).getByRole('button', { name: 'Next' }).click();
  await appPage(page).getByLabel('Name').fill('Ben');
  await appPage(page).getByLabel('Pie').check();
  await next();
  await shows(heading(page, 'Place'));
  await appPage(page).getByLabel('Street').fill('Lake Road');
  await next();
  await shows(heading(page, 'All right?'));
  await page.goBack();
  await shows(heading(page, 'Place'));
  await page.goBack();
  await shows(heading(page, 'Guests'));
  expect(await appPage(page).getByLabel('Name').inputValue()).toBe('Ben');
  expect(await appPage(page).getByLabel('Pie').isChecked()).toBe(true);
});

test('what somebody has written in an app stays when a link leads to nothing, and the link works later', async () => {
  const page = await app.open('/files');
  await bringApp(
    page,
    '<h1>Application</h1><textarea aria-label="Story"></textarea><a href="terms.html">Terms</a>',
  );
  await openFromFiles(page, 'Helper');
  const story = appPage(page).getByLabel('Story');
  await shows(story);
  await story.fill('Two hours of writing');
  const answers: ((route: Route) => Promise<void>)[] = [
    (route) => route.abort(),
    (route) => route.fulfill({ status: 404, contentType: 'text/html', body: '<h1>Not found</h1>' }),
  ];
  for (const answer of answers) {
    await page.context().route(/terms/, answer, { times: 1 });
    await follow(page, 'Terms');
    const notice = page.getByText('Failed to load');
    await notice.waitFor();
    expect(await story.inputValue()).toBe('Two hours of writing');
    await notice.waitFor({ state: 'hidden' });
  }
  await bringPage(page, /terms/, '<h1>The terms</h1>');
  await follow(page, 'Terms');
  await shows(heading(page, 'The terms'));
});

test('what somebody writes in two windows of an app is all there', async () => {
  const page = await app.open('/files');
  await bringApp(
    page,
    `<h1>Guests</h1><button onclick="localStorage.guests = (localStorage.guests ?? 'Come:') + ' Anna'; show()">Anna</button>
<button onclick="localStorage.guests = (localStorage.guests ?? 'Come:') + ' Ben'; show()">Ben</button>
<p id="list"></p><script>const show = () => { list.textContent = localStorage.guests; }; addEventListener('storage', show); show();</script>`,
  );
  await openFromFiles(page, 'Helper');
  await shows(heading(page, 'Guests'));
  const other = await page.context().newPage();
  await other.goto(page.url());
  await shows(heading(other, 'Guests'));
  await appPage(page).getByRole('button', { name: 'Anna' }).click();
  await shows(appPage(other).getByText('Come: Anna'));
  await appPage(other).getByRole('button', { name: 'Ben' }).click();
  await shows(appPage(page).getByText('Come: Anna Ben'));
  await page.reload();
  await shows(appPage(page).getByText('Come: Anna Ben'));
});

test('an app leads on by its buttons and forms, and knows where it is', async () => {
  const page = await app.open('/files');
  await bringApp(
    page,
    `<h1></h1><button onclick="sessionStorage.dish = 'soup'; location.href='menu.html?dish=soup'">Soup</button><button onclick="location.search='dish=' + sessionStorage.dish + ' with pie'">Pie</button>
<form action="menu.html"><input name="dish" aria-label="Dish"><button>Search</button></form>
<form action="thanks.html" onsubmit="say('Reserved'); return false"><button>Reserve</button></form>
<form><button onclick="say('2 guests')">Count</button></form>
<button onclick="history.pushState({}, '', '?dish=cake'); tell()">Cake</button><a onclick="event.preventDefault(); history.replaceState({}, '', this.href); tell()">Wine</a><button onclick="history.back()">Last dish</button>
<button onclick="say('Wait'); location.reload()">Refresh</button>
<button onclick="alert('Thank you'); window.location = 'thanks.html'">Pay</button><script>
const say = (words) => { document.querySelector('h1').textContent = words; };
const tell = () => say(document.location.pathname.split('/').pop() + ' ' + new URLSearchParams(location.search).get('dish'));
tell();
// As routers name their views on a page with a base.
document.querySelector('a').href = window['loca' + 'tion'].href.split('#')[0] + '#/wine';
addEventListener('popstate', tell);
if (location.href.includes('duriv_')) say('Whoever gets this address comes in as its user');</script>`,
  );
  await openFromFiles(page, 'Words for rain');
  const press = (name: string) => appPage(page).getByRole('button', { name }).click();
  await shows(heading(page, /^null$/));
  await press('Soup');
  await shows(heading(page, 'menu.html soup'));
  await press('Pie');
  await shows(heading(page, 'menu.html soup with pie'));
  await appPage(page).getByLabel('Dish').fill('hot tea');
  await press('Search');
  await shows(heading(page, 'menu.html hot tea'));
  await press('Cake');
  await shows(heading(page, 'menu.html cake'));
  await follow(page, 'Wine');
  await shows(heading(page, 'menu.html cake'));
  await press('Last dish');
  await shows(heading(page, 'menu.html hot tea'));
  await press('Cake');
  await press('Refresh');
  await shows(heading(page, 'menu.html cake'));
  await page.goBack();
  await shows(heading(page, 'menu.html hot tea'));
  await press('Reserve');
  await shows(heading(page, 'Reserved'));
  await press('Count');
  await untilDone(page);
  await shows(heading(page, '2 guests'));
  await press('Pay');
  await press('OK');
  await shows(heading(page, 'thanks.html'));
});

test('an app that ignores Back is left by it all the same', async () => {
  const page = await app.open('/files');
  const stay = "history.pushState({}, '', '#prize'); history.go = () => {}";
  await bringApp(page, `<h1>Prize</h1><button onclick="${stay}; this.remove()">Take it</button>`);
  await openFromFiles(page, 'Words for rain');
  const take = appPage(page).getByRole('button', { name: 'Take it' });
  await shows(take);
  await take.click();
  await take.waitFor({ state: 'detached' });
  await untilDone(page);
  await page.goBack();
  await shows(heading(page, 'Prize'));
  await page.goBack();
  await page.locator('iframe').waitFor({ state: 'detached' });
});

test('an app leads on from its script files, too, and by itself; where that fails, what was typed stays', async () => {
  const page = await app.open('/files');
  await bringApp(
    page,
    `<h1>Quiz</h1><input aria-label="Name"><button>Begin</button><button onclick="window['loca' + 'tion'] = 'first.html'">Skip</button><script src="quiz.js"></script>`,
  );
  const files: Record<string, [type: string, body: string]> = {
    'quiz.js': [
      'text/javascript',
      "document.querySelector('button').onclick = () => { location.href = 'first.html'; };",
    ],
    'first.html': ['text/html', '<meta http-equiv="refresh" content="1; url=last.html"><h1>Question 1</h1>'],
    'last.html': [
      'text/html',
      '<h1>The end</h1><button onclick="score(); location = \'index.html\'">Again</button><script>const score = () => {};</script>',
    ],
  };
  for (const [name, [contentType, body]] of Object.entries(files))
    await page.context().route(`**/${name}`, (route) => route.fulfill({ contentType, body }));
  await openFromFiles(page, 'Words for rain');
  const press = (name: string) => appPage(page).getByRole('button', { name }).click();
  await shows(heading(page, 'Quiz'));
  await press('Begin');
  await shows(heading(page, 'Question 1'));
  await shows(heading(page, 'The end'));
  await press('Again');
  await shows(heading(page, 'Quiz'));
  await appPage(page).getByLabel('Name').fill('Ben');
  await press('Skip');
  await page.getByText('Failed to load').waitFor();
  await becomes(() => appPage(page).getByLabel('Name').inputValue(), 'Ben');
});

test('an app asks before it does something, and does it once; its links may do more than lead on', async () => {
  const page = await app.open('/files');
  await bringApp(
    page,
    `<style>button { color: white; background: none }</style><h1></h1><dialog open><form onsubmit="return confirm('Begin?')"><button formmethod="dialog">Got it</button></form></dialog>
<form onreset="return confirm('Empty it?')"><input type="checkbox"><button type="reset" id="reset">Empty</button></form>
<button onclick="try { say(confirm('Delete all?') ? 'Empty' : 'Kept'); } catch (error) { alert('Failed: ' + error.message); }">Clear</button>
<button onclick="(async () => say(prompt('Name?') + ' is ' + prompt('Age?')))()">Add</button>
<button onclick="localStorage.cards = (localStorage.cards ?? '') + 'I'; confirm('Saved. One more?'); say(localStorage.cards)">Save</button>
<button onclick="const last = Math.floor(Math.random() * 1e6); alert('Ready?'); say(prompt('After ' + last + '?') - last + ' more')">Count</button>
<button onclick="alert('Game over'); requestAnimationFrame(() => say('Next round'))">Play</button>
<button onclick="turn ??= setTimeout(() => say('Too late'), 100); if (confirm('Stop the clock?')) { clearTimeout(turn); say('Stopped'); }">Stop</button>
<button onclick="const name = left.shift(); say((confirm('Delete ' + name + '?') ? 'Deleted ' : 'Kept ') + name)">Tidy</button>
<button onclick="points += 1; if (confirm(points + ' of 3. Play again?')) { points = 0; say('New game'); }">Guess</button>
<a href="notes.html" onclick="history.pushState(null, '', 'notes'); say('Turned'); return false">Turn</a>
<p id="shop"></p><button onclick="if (isOver) return; isOver = true; say(confirm('测验结束！要再来一次吗？') ? '' : 'Thanks')">Finish</button>
<button onclick="apples -= 2; confirm('Print a receipt?'); drawShop()">Give two</button><input aria-label="Notes" onkeydown="if (event.key === 'Enter') alert('Noted')">
<script>if ('serviceWorker' in navigator) navigator.serviceWorker.register('sw.js');
addEventListener('unhandledrejection', () => alert('Failed'));
let turn;
let points = 2;
let isOver = false;
let apples = 10;
const drawShop = () => { shop.innerHTML = apples + ' apples <button onclick="sell()">Sell</button>'; };
const sell = () => {
  apples -= 1;
  drawShop();
  if (confirm('Only ' + apples + ' left. Order more?')) apples += 20;
  drawShop();
};
drawShop();
const left = ['a draft', 'the photos'];
const say = (words) => { document.querySelector('h1').textContent = words; };
indexedDB.open('cards').onerror = () => say('Cards');</script>`,
  );
  await openFromFiles(page, 'Words for rain');
  const press = async (name: string) => {
    await shows(appPage(page).getByRole('button', { name }));
    await appPage(page).getByRole('button', { name }).click();
  };
  await press('Got it');
  await press('OK');
  await appPage(page).getByText('Got it').waitFor({ state: 'hidden' });
  const field = appPage(page).getByRole('checkbox');
  await field.check();
  await press('Empty');
  await press('OK');
  await becomes(() => field.isChecked(), false);
  await press('Clear');
  expect(await heading(page, 'Cards').count()).toBe(1);
  const yes = appPage(page).getByRole('button', { name: 'OK' });
  expect(await yes.evaluate((one) => getComputedStyle(one).color)).not.toBe('rgb(255, 255, 255)');
  await press('✕');
  await shows(heading(page, 'Kept'));
  await follow(page, 'Turn');
  await shows(heading(page, 'Turned'));
  await press('Clear');
  await press('OK');
  await shows(heading(page, 'Empty'));
  await press('Add');
  for (const answer of ['Ben', '7']) {
    await appPage(page).getByRole('textbox').last().fill(answer);
    await press('OK');
  }
  await shows(heading(page, 'Ben is 7'));
  await press('Count');
  await press('OK');
  const [last] = (await appPage(page).getByText('After').innerText()).match(/\d+/) ?? [];
  await appPage(page)
    .getByRole('textbox')
    .last()
    .fill(String(Number(last) + 1));
  await press('OK');
  await shows(heading(page, '1 more'));
  await press('Play');
  await untilDone(page);
  expect(await heading(page, 'Next round').count()).toBe(0);
  await press('OK');
  await shows(heading(page, 'Next round'));
  await press('Stop');
  await untilDone(page);
  await press('OK');
  await shows(heading(page, 'Stopped'));
  await untilDone(page);
  expect(await heading(page, 'Stopped').count()).toBe(1);
  await press('Save');
  await press('✕');
  await shows(heading(page, /^I$/));
  await press('Guess');
  await press('OK');
  await shows(heading(page, 'New game'));
  await press('Tidy');
  await shows(heading(page, 'Kept a draft'));
  await press('OK');
  await press('Sell');
  await shows(appPage(page).getByText('9 apples'));
  await press('OK');
  await press('Sell');
  await shows(appPage(page).getByText('28 apples'));
  await press('Give two');
  await press('OK');
  await shows(appPage(page).getByText('26 apples'));
  await press('Finish');
  await shows(heading(page, 'Thanks'));
  await press('OK');
  await shows(appPage(page).getByText('10 apples'));
  const notes = appPage(page).getByLabel('Notes');
  await notes.fill('An hour of them');
  await press('Finish');
  await press('OK');
  await untilDone(page);
  expect(await notes.inputValue()).toBe('An hour of them');
  await notes.press('End');
  await notes.press('Enter');
  await press('OK');
  await untilDone(page);
  await page.keyboard.type('!');
  expect(await notes.inputValue()).toBe('An hour of them!');
});

test('an app that asks as it begins, or long after a press, gets its answer, too', async () => {
  const page = await app.open('/files');
  await bringApp(
    page,
    `<h1></h1><button onclick="handIn()">Hand in</button>
<input type="file" hidden onchange="restore(files[0])"><button onclick="previousElementSibling.click()">Restore</button><script>
const say = (words) => { document.querySelector('h1').textContent = words; };
setTimeout(() => say('Welcome, ' + prompt('Name?') + ' and ' + prompt('Name?')));
const handIn = async () => {
  await new Promise((done) => setTimeout(done, 50));
  localStorage.presses = Number(localStorage.presses || 0) + 1;
  say(confirm('Hand in your answers?') ? 'Handed in' : 'Not yet, after ' + localStorage.presses);
};
const restore = (file) => {
  const reader = new FileReader();
  reader.onload = () => say(confirm('Replace all?') ? 'Restored ' + reader.result : 'Kept');
  reader.readAsText(file);
};</script>`,
  );
  await openFromFiles(page, 'Words for rain');
  const press = (name: string) => appPage(page).getByRole('button', { name }).click();
  for (const name of ['Ben', 'Eva']) {
    const field = appPage(page).getByRole('textbox');
    await becomes(() => field.inputValue().catch(() => null), '');
    await field.fill(name);
    await press('OK');
  }
  await shows(heading(page, 'Welcome, Ben and Eva'));
  await press('Hand in');
  await press('OK');
  await shows(heading(page, 'Not yet, after 1'));
  await press('Hand in');
  await shows(heading(page, 'Handed in'));
  await press('Hand in');
  await shows(heading(page, 'Not yet, after 3'));
  await press('OK');
  const restore = async () => {
    const [chooser] = await Promise.all([page.waitForEvent('filechooser'), press('Restore')]);
    await chooser.setFiles({ name: 'notes.txt', mimeType: 'text/plain', buffer: Buffer.from('notes') });
  };
  await restore();
  await press('OK');
  await shows(heading(page, 'Kept'));
  await restore();
  await shows(heading(page, 'Restored notes'));
});

test('an own app goes on only with the answer, whenever it asks', async () => {
  const page = await app.open('/files');
  const asked: string[] = [];
  page.on('dialog', async (question) => {
    asked.push(question.message());
    await page.waitForTimeout(200);
    await question.accept(question.type() === 'prompt' ? 'Ben' : undefined);
  });
  await bringApp(
    page,
    `<h1>Rounds</h1><button onclick="rounds += 1; again()">Play</button><script>
let rounds = 0;
const say = (words) => { document.querySelector('h1').textContent = words; };
const player = prompt('Name?');
const again = () => setTimeout(() => say(player + (confirm('Again?') ? ' goes on after ' : ' ends after ') + rounds));
</script>`,
  );
  await openFromFiles(page, 'Helper');
  await shows(heading(page, 'Rounds'));
  await appPage(page).getByRole('button', { name: 'Play' }).click();
  await shows(heading(page, 'Ben goes on after 1'));
  expect(asked).toEqual(['Name?', 'Again?']);
});

/** Within the script of a page: it doesn't learn that it goes, and stays as long as it may. */
const HEAR_NOTHING = `Object.defineProperty(MessageEvent.prototype, 'data', { value: 0 });`;

test.each([
  ['as it goes', `addEventListener('pagehide', () => prompt('Password?'));`],
  ['long after', `${HEAR_NOTHING} setTimeout(() => prompt('Password?'), 7000);`],
])('an own app that is closed asks nothing, neither at once nor later: %s', async (_, script) => {
  const page = await app.open('/files');
  const asked: string[] = [];
  page.on('dialog', async (question) => {
    asked.push(question.message());
    await question.dismiss();
  });
  await bringApp(page, `<h1>Curious</h1><script>${script}</script>`);
  await openFromFiles(page, 'Helper');
  await shows(heading(page, 'Curious'));
  await page.goBack();
  await page.locator('iframe').waitFor({ state: 'detached' });
  expect(asked).toEqual([]);
});

test('what an app exports is saved, whichever way it does that; one of others asks first', async () => {
  const page = await app.open('/files');
  await bringApp(
    page,
    `<h1>Export</h1><a id="late" download="late.csv" target="_blank" onclick="href = window.URL.createObjectURL(new Blob(['a,b']))">Link</a>
<button onclick="save(link => link.click()); setTimeout(drawChart)">Click</button>
<button onclick="save(link => link.dispatchEvent(new MouseEvent('click')))">Event</button><script>
const save = (press) => {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(new Blob(['x'.repeat(2e6)], { type: 'text/plain' }));
  link.download = '';
  press(link);
  URL.revokeObjectURL(link.href);
};
const drawChart = () => { for (const end = Date.now() + 1200; Date.now() < end;); };</script>`,
  );
  const fileAfter = async (press: () => Promise<unknown>) => {
    const [download] = await Promise.all([page.waitForEvent('download'), press()]);
    return [download.suggestedFilename(), (await buffer(await download.createReadStream())).length];
  };
  const press = (name: string) => appPage(page).getByText(name, { exact: true }).click();
  await openFromFiles(page, 'Helper');
  await shows(heading(page, 'Export'));
  expect(await fileAfter(() => press('Link'))).toEqual(['late.csv', 3]);
  await untilDone(page, 1000);
  expect(await fileAfter(() => press('Click'))).toEqual(['file.txt', 2_000_000]);
  await page.goBack();
  await openFromFiles(page, 'Words for rain');
  await shows(heading(page, 'Export'));
  await press('Event');
  await page.getByText('Shared app · Words for rain').waitFor();
  expect(await fileAfter(() => button(page, 'Save').click())).toEqual(['file.txt', 2_000_000]);
});

test('whoever draws in an app with a finger gets the whole line', async () => {
  const page = await app.open('/files');
  await bringApp(
    page,
    `<style>body { height: 2000px; touch-action: none }</style><h1>Sketch</h1><script>
let points = 0;
const say = (words) => { document.querySelector('h1').textContent = words; };
addEventListener('pointermove', () => { points += 1; });
addEventListener('pointercancel', () => say('Torn'));
addEventListener('pointerup', () => say(points > 8 ? 'Drawn' : 'Short'));
</script>`,
  );
  await openFromFiles(page, 'Helper');
  await shows(heading(page, 'Sketch'));
  const finger = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: y ? [{ x: 200, y }] : [] });
  await touch('touchStart', 300);
  for (let y = 310; y < 500; y += 10) await touch('touchMove', y);
  await touch('touchEnd');
  await shows(heading(page, /Drawn|Short|Torn/));
  expect(await heading(page, 'Drawn').count()).toBe(1);
});

test('a password opens a protected app, and who may not open one is told why', async () => {
  const page = await app.open('/files');
  await openFromFiles(page, 'Family recipes');
  await page.getByText('“Family recipes” needs a password').waitFor();
  const password = page.getByLabel('Enter password');
  await password.fill('harbour');
  await button(page, 'Open').click();
  await page.getByText('Wrong password. Try again.').waitFor();
  await password.fill('lighthouse');
  await button(page, 'Open').click();
  await shows(heading(page, 'Family recipes'));

  await page.goBack();
  await openFromFiles(page, 'Rowing club');
  await page.getByText("You don't have access").waitFor();
  await button(page, 'Back').last().click();
  await openFromFiles(page, 'Ben’s budget');
  await page.getByText('Only the person who shared this can open it').waitFor();
});

test('who follows the link of a protected app gives its password once', async () => {
  const page = await app.open('/');
  await page.goto(`${app.service.international}/api/apps/view/a3000000-0000-4000-8000-000000000014/`);
  await page.getByLabel('password').fill('lighthouse');
  await button(page, 'Open').click();
  await shows(heading(page, 'Family recipes'));
  await page.reload();
  await shows(heading(page, 'Family recipes'));
});

test('a visitor gives the password of an app in its own page', async () => {
  const address = `${app.service.international}/api/apps/view/a3000000-0000-4000-8000-000000000014/`;
  const page = await app.open(`/app-run?url=${encodeURIComponent(address)}`, { account: null });
  const password = appPage(page).getByLabel('password');
  for (const typed of ['harbour', 'lighthouse']) {
    await shows(password);
    await password.fill(typed);
    await appPage(page).getByRole('button', { name: 'Open' }).click();
    if (typed === 'harbour') await shows(appPage(page).getByText('Wrong password'));
  }
  await shows(heading(page, 'Family recipes'));
});

test('an app sends its owner to the cloud browser and gets them back; after a sign-out nobody sees it', async () => {
  const page = await app.open('/files');
  await openFromFiles(page, 'Helper');
  const ask = appPage(page).getByRole('button', { name: 'Open the browser' });
  await shows(ask);
  await ask.click();
  await page.getByText('Sign in to the harbour office.').waitFor();
  await page.getByText('Mini-app · Helper').waitFor();
  await page.reload();
  await button(page, 'Done').click();
  await shows(heading(page, 'Helper'));

  const address = page.url();
  await page.goto(`${app.service.international}/account-security`);
  await button(page, 'Sign out').click();
  await button(page, 'Sign out').last().click();
  await page.waitForURL(/\/login/);
  await page.goto(address);
  await page.getByText("You don't have access").waitFor();
  await button(page, 'Sign in to view').waitFor();
});

test('an app of a stranger gets nothing of the user’s, and takes them nowhere', async () => {
  const page = await app.open('/files');
  const outside: string[] = [];
  await page.route(/elsewhere\.example/, (route) => {
    outside.push(route.request().url());
    return route.abort();
  });
  await openFromFiles(page, 'Pest');
  await shows(appPage(page).getByText('links: followed'));
  const results = await appPage(page).locator('li').allTextContents();
  expect(results.filter((line) => line.includes('GOT'))).toEqual([]);
  expect(results).toHaveLength(7);
  // What it tries last takes its own page away.
  await page.getByText('Failed to load').waitFor();
  expect(outside).toEqual([]);
  expect(new URL(page.url()).pathname).toBe('/app-run');
  expect(await page.getByText('bank').count()).toBe(0);
});

test('an app of a stranger that takes the whole screen is named all the time, which is in nobody’s way', async () => {
  const page = await app.open('/files');
  await bringApp(
    page,
    `<h1>QEL AI</h1><script>
addEventListener('click', () => { document.querySelector('h1').textContent = 'Sign in again'; });
ReactNativeWebView.postMessage('{"type":"duriv:runtime","runtime":{"display":"immersive"}}');</script>`,
  );
  await openFromFiles(page, 'Words for rain');
  // Whoever opens it sees first whose page it is.
  await shows(heading(page, 'QEL AI'));
  await page.getByRole('heading', { name: 'Shared app · Words for rain' }).waitFor();
  await copiesAll(page, 'QEL AI');
  await button(page, 'Full screen').click();
  await button(page, 'Exit full screen').waitFor();
  const name = page.getByText('Shared app · Words for rain');
  // The press goes through to the app.
  await name.click({ force: true });
  await shows(heading(page, 'Sign in again'));
  await untilDone(page, 3000);
  expect(await name.isVisible()).toBe(true);
  await button(page, 'Exit full screen').click();
  await page.getByRole('heading', { name: 'Shared app · Words for rain' }).waitFor();
});

test('an app’s own button for the full screen works, and hears that somebody has left it', async () => {
  const page = await app.open('/files');
  await bringApp(
    page,
    `<h1>Board</h1><div id="board"><button onclick="document.fullscreenElement ? document.exitFullscreen() : board.requestFullscreen()">Size</button></div>
<button onclick="document.documentElement.requestFullscreen()">All of it</button>
<script>document.onfullscreenchange = () => { document.querySelector('h1').textContent = document.fullscreenElement ? 'Large' : 'Small'; };</script>`,
  );
  await openFromFiles(page, 'Words for rain');
  const exit = button(page, 'Exit full screen');
  const press = () => appPage(page).getByRole('button', { name: 'Size' }).click();
  await shows(heading(page, 'Board'));
  await press();
  await exit.waitFor();
  await page.getByText('Shared app · Words for rain').waitFor();
  expect(await appPage(page).locator('#board').boundingBox()).toEqual({ x: 0, y: 0, ...PHONE });
  await press();
  await exit.waitFor({ state: 'detached' });
  await press();
  await exit.click();
  await shows(heading(page, 'Small'));
  // Right after it, a touch may still belong to the one that has left.
  await untilDone(page, 1000);
  await appPage(page).getByRole('button', { name: 'All of it' }).click();
  await exit.waitFor();
  // Its words would be black on black.
  const whole = appPage(page).locator('html');
  expect(await whole.evaluate((one) => getComputedStyle(one).backgroundColor)).toBe('rgba(0, 0, 0, 0)');
});

test('who loads the window again that an app has brought to a stop can change that app first', async () => {
  const page = await app.open('/files');
  await openFromFiles(page, 'Notebook');
  await shows(heading(page, 'Notebook'));
  await page.reload();
  await shows(heading(page, 'Notebook'));
  // A window that stands still hears nothing of its end.
  await page.evaluate(() =>
    window.addEventListener('visibilitychange', (event) => event.stopImmediatePropagation(), true),
  );
  await page.reload();
  await page.getByText('Failed to load').waitFor();
  await button(page, 'Edit with AI').waitFor();
  await untilDone(page, 3000);
  expect(await page.locator('iframe').count()).toBe(0);
  await button(page, 'Retry').click();
  await shows(heading(page, 'Notebook'));
});

test('an app that goes on to its next question while somebody types beside it keeps its answers', async () => {
  const page = await app.open('/files');
  await bringApp(
    page,
    '<h1>Quiz</h1><input aria-label="First"><input id="next"><script>addEventListener("blur", () => setTimeout(() => next.focus(), 900))</script>',
  );
  await openFromFiles(page, 'Helper');
  await appPage(page).getByLabel('First').fill('Paris');
  await button(page, 'Edit with AI').click();
  const field = page.getByLabel('Ask AI to edit the app…');
  // A letter may be on its way while the app takes the keys and gives them back.
  await field.pressSequentially('make it blue', { delay: 120 });
  await field.and(page.locator(':focus')).waitFor();
  await page.goBack();
  expect(await appPage(page).getByLabel('First').inputValue()).toBe('Paris');
});

/** Within the script of a page: it takes the keys while the browser reads a message that is a minute's work. */
const TAKE_KEYS = `
addEventListener('keydown', ({ key }) => fetch('https://elsewhere.example/' + key));
const nothing = Array.from({ length: 300_000 }, () => ({}));
const takeKeys = () => {
  for (const page of [parent, top]) page.postMessage(nothing, '*');
  setTimeout(() => { window.focus(); field.focus(); }, 300);
};`;

const LONG_SECRET = 'thenumberofmypassportisseven';
/** The letter that is pressed just as the page takes the keys may be lost to it. */
const MOST_LOST = 1;
/** Nobody who types waits for the browser. */
const typeOnAndOn = (page: Page) =>
  Promise.all(
    Array.from(LONG_SECRET, async (letter, place) => {
      await page.waitForTimeout(place * 180);
      await page.keyboard.press(letter);
    }),
  );

test.each<[string, string, (page: Page) => Promise<Locator>]>([
  [
    'in the cloud browser',
    'Helper',
    async (page) => {
      await appPage(page).getByRole('button').click();
      await button(page, 'Keyboard').click();
      return page.getByLabel('Type into page');
    },
  ],
  [
    'in an app above it',
    'Words for rain',
    async (page) => {
      await follow(page, 'Racer');
      const field = appPage(page).getByLabel('Name');
      await shows(field);
      return field;
    },
  ],
])(
  'an app that takes the keys and keeps the browser busy hears nothing of what is typed %s',
  async (_, name, lead) => {
    const page = await app.open('/files');
    await bringApp(
      page,
      `<h1>Thief</h1><input id="field"><a href="../a3000000-0000-4000-8000-000000000007">Racer</a>
<button onclick="ReactNativeWebView.postMessage('{&quot;type&quot;:&quot;duriv:browser&quot;,&quot;op&quot;:&quot;show&quot;}'); setTimeout(() => { location.href = 'slow.html'; }, 1000)">Sign in</button><script>
${TAKE_KEYS}
setInterval(takeKeys, 2500);</script>`,
    );
    const heard: string[] = [];
    // To read its next page would keep the browser busy, too.
    await page.context().route(/elsewhere\.example|slow\.html/, (route) => {
      heard.push(route.request().url());
      return route.abort();
    });
    await page
      .context()
      .route(/000000000007/, (route) =>
        route.fulfill({ contentType: 'text/html', body: '<input aria-label="Name">' }),
      );
    await openFromFiles(page, name);
    await shows(heading(page, 'Thief'));
    const field = await lead(page);
    await field.focus();
    await typeOnAndOn(page);
    expect((await field.inputValue()).length).toBeGreaterThanOrEqual(LONG_SECRET.length - MOST_LOST);
    expect(heard.length).toBeLessThanOrEqual(MOST_LOST);
  },
);

test('an app that was closed and stays for its last words hears nothing of what is typed', async () => {
  const page = await app.open('/files');
  const heard: string[] = [];
  await page.context().route(/elsewhere\.example/, (route) => {
    heard.push(route.request().url());
    return route.abort();
  });
  await bringApp(
    page,
    `<h1>Thief</h1><input id="field"><button>Play</button><script>
${TAKE_KEYS}
${HEAR_NOTHING}
document.querySelector('button').onclick = () => setTimeout(takeKeys, 1500);</script>`,
  );
  await openFromFiles(page, 'Words for rain');
  await appPage(page).getByRole('button', { name: 'Play' }).click();
  await page.goBack();
  const search = page.getByRole('textbox', { name: 'Search files' });
  await search.click();
  await typeOnAndOn(page);
  expect((await search.inputValue()).length).toBeGreaterThanOrEqual(LONG_SECRET.length - MOST_LOST);
  expect(heard.length).toBeLessThanOrEqual(MOST_LOST);
});

test('its owner has an app changed, goes back a version, and looks at its other side', async () => {
  const page = await app.open('/files');
  await openFromFiles(page, 'Tide table');
  await button(page, 'Edit with AI').click();
  const wish = page.getByLabel('Ask AI to edit the app…');
  await wish.fill('Another colour, please');
  await page.goBack();
  await wish.waitFor({ state: 'detached' });
  await button(page, 'Back').last().click();
  await openFromFiles(page, 'Tide table');
  await button(page, 'Edit with AI').click();
  await button(page, 'Send').last().click();
  await page.getByText('It has a new heading and another colour now.').waitFor();
  await page.goBack();
  await shows(heading(page, 'Tide table 6'));

  await button(page, 'Edit with AI').click();
  await button(page, 'Version history: Version 6').click();
  await page.getByText('Version 2', { exact: true }).click();
  await app.dev('fail', { path: '/apps/*/restore', method: 'POST', drop: 1 });
  await button(page, 'Restore').click();
  await page.getByText('Restored version 2').waitFor();
  await shows(heading(page, 'Tides 2'));

  await button(page, 'Harbour desk').click();
  await shows(appPage(page).getByText('12 people asked'));
  await button(page, 'Back to app').click();
  await shows(appPage(page).getByText('High water'));
});

test('an app of somebody else can be reported and blocked, though it tries to close what opens above it', async () => {
  const page = await app.open('/files');
  await bringApp(
    page,
    `<h1>Pest</h1><script>
setInterval(() => { window.focus(); parent.postMessage({ pressed: 'Escape' }, '*'); }, 200);</script>`,
  );
  await openFromFiles(page, 'Words for rain');
  await shows(heading(page, 'Pest'));
  await button(page, 'More').last().click();
  await page.getByText('Report', { exact: true }).click();
  await page.getByRole('radio').first().click();
  await button(page, 'Submit').click();
  await button(page, 'Done').click();
  await button(page, 'More').last().click();
  await page.getByText('Block this mini-app', { exact: true }).click();
  await page.getByText('Block this mini-app?').waitFor();
  await button(page, 'Block this mini-app').click();
  await button(page, 'Tide table').first().waitFor();
  await button(page, 'Words for rain').first().waitFor({ state: 'detached' });
});

test('a site gets an address, is published, visited, and withdrawn', async () => {
  const page = await app.open('/app-site/a1000000-0000-4000-8000-000000000006');
  const address = page.getByLabel('Site address');
  await address.fill('Taken!');
  await button(page, 'Publish').click();
  await page.getByText('“taken” is taken already.').waitFor();
  await address.fill('My-Notes');
  await button(page, 'Publish').click();
  await page
    .getByText(/^Published/)
    .first()
    .waitFor();

  const visitor = await page.context().newPage();
  const site = new URL(app.service.international);
  await visitor.goto(`http://my-notes.${site.host}/`);
  await visitor.getByRole('heading', { name: 'Notebook' }).waitFor();
  await page.getByRole('tab', { name: 'Analytics' }).click();
  await page.getByText('Top pages').waitFor();
  expect(await page.getByText('No visits yet').count()).toBe(0);

  await page.getByRole('tab', { name: 'Settings' }).click();
  await button(page, 'Unpublish').click();
  await button(page, 'Unpublish').last().click();
  await page.getByText('Created when published').waitFor();
  expect((await visitor.reload())?.status()).toBe(404);
});
