/*
 * Plays through what people do with mini-apps in a browser: opening, protecting, editing,
 * restoring, reporting and publishing them, and passing downloads to a phone. One running app
 * serves all the tests, so what a test changes on the server can still hold in later ones. The
 * helpers keep two layers apart: button searches the surrounding page, while follow and heading
 * search inside the app's frame. Many steps check simply by waiting for a text; expect is kept for
 * what must be absent or exact.
 */
import type { Page } from 'playwright-core';
import { DOWNLOAD_SCRIPT } from '@/work/app-runner/pageDownloads';
import { PAGE_WITHOUT_APP, type RunningApp, runApp } from './app';

let app: RunningApp;
beforeAll(async () => {
  app = await runApp();
});
afterAll(() => app.close());

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });
/**
 * Takes the last frame in document order, so that an app opened from another app is the one being
 * read. Playwright would throw if two frames matched.
 */
const appPage = (page: Page) => page.frameLocator('iframe').last();
const follow = (page: Page, name: string) => appPage(page).getByRole('link', { name }).click();
const heading = (page: Page, name: string | RegExp) => appPage(page).getByRole('heading', { name });
const openFromFiles = (page: Page, title: string) => button(page, title).first().click();

test('an app opens from the files tab, leads to its pages, fills the screen, and is left again', async () => {
  const page = await app.open('/files');
  await openFromFiles(page, 'Notebook');
  await follow(page, 'Older notes');
  await appPage(page).getByText('Buy bread').waitFor();
  await follow(page, 'Back to the notebook');
  await heading(page, 'Notebook').waitFor();
  await follow(page, 'Another site');
  await follow(page, 'Play Racer');
  await heading(page, 'Racer').waitFor();
  await button(page, 'Exit full screen').click();
  // One step back leads from Racer to the notebook that opened it, the next one to the files.
  await button(page, 'Back').last().click();
  await heading(page, 'Notebook').waitFor();
  await button(page, 'Back').last().click();

  await openFromFiles(page, 'Racer');
  await heading(page, 'Racer').waitFor();
  await button(page, 'Exit full screen').click();
  await button(page, 'Full screen').click();
  await button(page, 'Exit full screen').click();
  await button(page, 'Back').last().click();
  await button(page, 'Notebook').first().waitFor();
});

test('an app keeps what it stored, leads to its second page and back, asks, and reads no sign-in', async () => {
  const page = await app.open('/files');
  // The page reports on itself. Its heading becomes "READ" with a number if the parent's storage
  // was open to it, otherwise the name of the error. Its paragraph goes from "To buy: undefined"
  // to "To buy: bread" once Add is confirmed.
  const body = `<h1></h1><button onclick="if (confirm('Add bread?')) localStorage.list = 'bread'; show()">Add</button><a href="notes.html">Next</a>
<p></p><script>
const show = () => { document.querySelector('p').textContent = 'To buy: ' + localStorage.list; };
show();
try { document.querySelector('h1').textContent = 'READ ' + parent.sessionStorage.length; }
catch ({ name }) { document.querySelector('h1').textContent = name; }</script>`;
  // Fits only the first page of an app: /apps/view/x/ gets the body above, while
  // /apps/view/x/notes.html still comes from the service. It holds for the Notebook at the end as
  // well.
  await page
    .context()
    .route(/\/apps\/view\/[^/]+\/(\?|$)/, (route) => route.fulfill({ contentType: 'text/html', body }));
  // Playwright dismisses dialogs that have no listener; confirm would then return false and
  // nothing would be stored.
  page.on('dialog', (question) => question.accept());
  await openFromFiles(page, 'Words for rain');
  await heading(page, 'SecurityError').waitFor();
  await appPage(page).getByRole('button', { name: 'Add' }).click();
  const list = appPage(page).getByText('To buy: bread');
  await list.waitFor();
  await follow(page, 'Next');
  await appPage(page).getByText('Buy bread. Call Ben.').waitFor();
  // Moves inside a frame belong to the page's history, so this brings the frame back to its first
  // page.
  await page.evaluate(() => history.back());
  await list.waitFor();
  await page.reload();
  await list.waitFor();
  await button(page, 'Back').last().click();
  await openFromFiles(page, 'Notebook');
  // The same page now runs as another app, and "undefined" shows that it can't see the bread
  // stored by the first.
  await appPage(page).getByText('To buy: undefined').waitFor();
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
  await heading(page, 'Family recipes').waitFor();

  await page.goBack();
  await openFromFiles(page, 'Rowing club');
  await page.getByText("You don't have access").waitFor();
  await button(page, 'Back').last().click();
  await openFromFiles(page, 'Ben’s budget');
  await page.getByText('Only the person who shared this can open it').waitFor();
});

test('a visitor gives the password of an app in its own page', async () => {
  const address = `${app.service.international}/api/apps/view/a3000000-0000-4000-8000-000000000014/`;
  // The address is encoded so that it stays one parameter. Without an account, the password is
  // asked for inside the frame, not by the surrounding page.
  const page = await app.open(`/app-run?url=${encodeURIComponent(address)}`, { account: null });
  const password = appPage(page).getByLabel('password');
  for (const typed of ['harbour', 'lighthouse']) {
    await password.waitFor();
    await password.fill(typed);
    await appPage(page).getByRole('button', { name: 'Open' }).click();
    // The refusal must be on screen before the next round, or the second password might go into
    // the form that was just sent.
    if (typed === 'harbour') await appPage(page).getByText('Wrong password').waitFor();
  }
  await heading(page, 'Family recipes').waitFor();
});

test('an app sends its owner to the cloud browser and gets them back', async () => {
  const page = await app.open('/files');
  await openFromFiles(page, 'Helper');
  const ask = appPage(page).getByRole('button', { name: 'Open the browser' });
  await ask.waitFor();
  await ask.click();
  await page.getByText('Sign in to the harbour office.').waitFor();
  // The request must outlive a reload: Done is pressed only afterwards and still has to lead back
  // to Helper.
  await page.reload();
  await button(page, 'Done').click();
  await heading(page, 'Helper').waitFor();
});

test('an app of a stranger gets nothing of the user’s, and takes them nowhere', async () => {
  const page = await app.open('/files');
  const outside: string[] = [];
  // Also catches requests made by frames. Each is noted and stopped, so an attempt shows up here
  // without reaching a server.
  await page.route(/elsewhere\.example/, (route) => {
    outside.push(route.request().url());
    return route.abort();
  });
  await openFromFiles(page, 'Pest');
  const results = appPage(page).locator('li');
  // Reading the texts doesn't wait, so the third result must be there first. A line with GOT would
  // mean that an attempt succeeded.
  await results.nth(2).waitFor();
  expect((await results.allTextContents()).filter((line) => line.includes('GOT'))).toEqual([]);
  // The app's last attempt navigates its own page away.
  await results.first().waitFor({ state: 'detached' });
  // Looked at only after the last attempt, whose request an earlier look could miss.
  expect(outside).toEqual([]);
  expect(new URL(page.url()).pathname).toBe('/app-run');
});

test('its owner has an app changed, goes back a version, and looks at its other side', async () => {
  const page = await app.open('/files');
  await openFromFiles(page, 'Tide table');
  await button(page, 'Edit with AI').click();
  const wish = page.getByLabel('Ask AI to edit the app…');
  await wish.fill('Another colour, please');
  // Leaves the editor without sending. Nothing is typed after it opens again, so Send can only
  // work if the wish was kept.
  await page.goBack();
  await wish.waitFor({ state: 'detached' });
  await button(page, 'Back').last().click();
  await openFromFiles(page, 'Tide table');
  await button(page, 'Edit with AI').click();
  await button(page, 'Send').last().click();
  await page.getByText('It has a new heading and another colour now.').waitFor();
  await page.goBack();
  await heading(page, 'Tide table 6').waitFor();

  await button(page, 'Edit with AI').click();
  await button(page, 'Version history: Version 6').click();
  await page.getByText('Version 2', { exact: true }).click();
  // The restore is carried out but its answer is lost, and the page must still report that version
  // 2 is back.
  await app.dev('fail', { path: '/apps/*/restore', method: 'POST', drop: 1 });
  await button(page, 'Restore').click();
  await page.getByText('Restored version 2').waitFor();
  await heading(page, 'Tides 2').waitFor();

  await button(page, 'Harbour desk').click();
  await appPage(page).getByText('12 people asked').waitFor();
  await button(page, 'Back to app').click();
  await appPage(page).getByText('High water').waitFor();
});

test('an app of somebody else can be reported and blocked', async () => {
  const page = await app.open('/files');
  await openFromFiles(page, 'Words for rain');
  await button(page, 'More').last().click();
  await page.getByText('Report', { exact: true }).click();
  await page.getByRole('radio').first().click();
  await button(page, 'Submit').click();
  await button(page, 'Done').click();
  await button(page, 'More').last().click();
  await page.getByText('Block this mini-app', { exact: true }).click();
  // The question must be there first, because the button that confirms it has the same words as
  // the menu entry.
  await page.getByText('Block this mini-app?').waitFor();
  await button(page, 'Block this mini-app').click();
  // Shows that the list has loaded; an empty list would be without "Words for rain" too.
  await button(page, 'Tide table').first().waitFor();
  await button(page, 'Words for rain').first().waitFor({ state: 'detached' });
});

test('a site gets an address, is published, visited, and withdrawn', async () => {
  const page = await app.open('/app-site/a1000000-0000-4000-8000-000000000006');
  const address = page.getByLabel('Site address');
  // What is typed gets simplified: "Taken!" is answered as "taken", and "My-Notes" is visited
  // below as my-notes.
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
  // Counting doesn't wait, hence the wait for "Top pages". The visit above must already be
  // included.
  expect(await page.getByText('No visits yet').count()).toBe(0);

  await page.getByRole('tab', { name: 'Settings' }).click();
  await button(page, 'Unpublish').click();
  await button(page, 'Unpublish').last().click();
  await page.getByText('Created when published').waitFor();
  expect((await visitor.reload())?.status()).toBe(404);
});

test('the script that phones add to apps gives the app each file behind a tapped download', async () => {
  const page = await app.open(PAGE_WITHOUT_APP);
  await page.goto('about:blank');
  await page.setContent('<a download="a.txt" href="data:text/plain,a">link</a><button>Export</button>');
  await page.evaluate((script) => {
    const posted: string[] = [];
    Object.assign(window, {
      posted,
      ReactNativeWebView: { postMessage: (text: string) => posted.push(text) },
    });
    // biome-ignore lint/security/noGlobalEval: phones run the script in the same way
    eval(script);
    // The link never joins the document and its blob address is revoked right after the click, so
    // the script must notice clicks on loose links and take hold of the content at once.
    const give = (name: string, act: (link: HTMLAnchorElement) => void) => {
      const link = document.createElement('a');
      link.download = name;
      link.href = URL.createObjectURL(new Blob([name]));
      act(link);
      URL.revokeObjectURL(link.href);
    };
    document.querySelector('button')?.addEventListener('click', () => {
      give('b.txt', (link) => link.click());
      give('c.txt', (link) => link.dispatchEvent(new MouseEvent('click')));
    });
  }, DOWNLOAD_SCRIPT);
  await page.getByText('link').click();
  await button(page, 'Export').click();
  const posted = () => page.evaluate(() => Reflect.get(window, 'posted') as string[]);
  await page.waitForFunction(() => Reflect.get(window, 'posted').length === 3);
  const files = (await posted()).map((text) => JSON.parse(text));
  // Decoding with atob needs base64, even for the link whose own address is plain text: "YQ=="
  // after the comma gives "a". Sorting makes the order of arrival irrelevant.
  expect(files.map(({ name, dataUrl }) => [name, atob(dataUrl.split(',')[1])]).sort()).toEqual([
    ['a.txt', 'a'],
    ['b.txt', 'b.txt'],
    ['c.txt', 'c.txt'],
  ]);
});
