import { ApiError } from '@/api/request/apiError';
import { config } from '@/config';
import { readAppMessage } from './appMessages';
import { decideNavigation } from './navigationRules';
import {
  addressToLoad,
  NO_PAGE_URLS,
  normalizeInitialWebUrl,
  pageUrlsAfter,
  type RunningApp,
  withoutAccessTicket,
} from './runnerAddresses';
import { runnerGateFor } from './runnerGate';

const TOKEN = 'a3000000-0000-4000-8000-000000000001';
const OTHER = 'a3000000-0000-4000-8000-000000000002';
const view = (token: string, rest = '/') => `${config.webOrigin}/api/apps/view/${token}${rest}`;
const site = (name: string, rest = '/') => `${config.webOrigin.replace('://', `://${name}.`)}${rest}`;
const hostOf = (address: string) => new URL(address).host;

const app: RunningApp = { startUrl: view(TOKEN), isMiniApp: true, token: TOKEN, siteHost: '' };
const onSite: RunningApp = { ...app, siteHost: hostOf(site('tides')) };
const page: RunningApp = {
  startUrl: 'https://news.example/today',
  isMiniApp: false,
  token: '',
  siteHost: '',
};

test.each([
  [' http://news.example/a ', 'https://news.example/a'],
  [view(TOKEN), view(TOKEN)],
  ['https://anna:secret@news.example/', ''],
  ['javascript:alert(1)', ''],
  ['file:///etc/passwd', ''],
  [['https://news.example/'], ''],
])('the address %j is opened as %j', (given, expected) => {
  expect(normalizeInitialWebUrl(given)).toBe(expected);
});

test.each([
  ['a page of the app', app, view(TOKEN, '/notes/old.html'), 'load', 'load'],
  ['a file of the app', app, view(TOKEN, '/data.json'), 'run other app', 'refuse'],
  ['another app', app, view(OTHER), 'run other app', 'refuse'],
  ['the site of another app', app, site('tides'), 'run other app', 'refuse'],
  ['the web site itself', app, `${config.webOrigin}/settings`, 'refuse', 'refuse'],
  ['another site', app, 'https://elsewhere.example/', 'refuse', 'refuse'],
  ['a blank page', app, 'about:blank', 'refuse', 'refuse'],
  ['another scheme', app, 'intent://scan/#Intent;end', 'refuse', 'refuse'],
  ['a page of its site', onSite, site('tides', '/week'), 'load', 'load'],
  ['the same app off its site', onSite, view(TOKEN), 'run other app', 'refuse'],
  ['the same site', page, 'https://news.example/tomorrow', 'load', 'load'],
  ['another site from a page', page, 'https://elsewhere.example/', 'open externally', 'refuse'],
  ['a call from a page', page, 'tel:110', 'refuse', 'refuse'],
])('navigation to %s: by a click, and by a script', (_, running, address, clicked, scripted) => {
  const verdicts = [true, false].map((isClick) =>
    decideNavigation(running, { address, isTopFrame: true, isClick }),
  );
  expect(verdicts).toEqual([clicked, scripted]);
});

test('a reload returns to the last page, without its access ticket', () => {
  const reached = pageUrlsAfter(NO_PAGE_URLS, app, view(TOKEN, '/notes.html'));
  const withTicket = pageUrlsAfter(reached, app, view(TOKEN, '/?duriv_access=1'));
  const elsewhere = pageUrlsAfter(withTicket, app, view(OTHER));
  expect(addressToLoad(app, elsewhere, null, 7)).toBe(view(TOKEN, '/notes.html?_duriv_preview=7'));
  expect(withoutAccessTicket(view(TOKEN, '/?duriv_access=1&v=2'))).toBe(view(TOKEN, '/?v=2'));
});

test.each([
  ['a web page', page, null, page.startUrl],
  ['an app with its own site', { ...onSite, startUrl: site('tides') }, null, site('tides')],
  [
    'the owner’s dashboard',
    app,
    { page: 'desk.html', viewKey: 'k 1' },
    view(TOKEN, '/desk.html?v=k+1&_duriv_preview=7'),
  ],
  [
    'the dashboard of an app with its own site',
    onSite,
    { page: 'desk.html', viewKey: '' },
    site('tides', '/desk.html'),
  ],
])('the address that is loaded for %s', (_, running, dashboard, expected) => {
  expect(addressToLoad(running, NO_PAGE_URLS, dashboard, 7)).toBe(expected);
});

const refusal = (detail: object) => new ApiError(403, 'No', { detail });

test.each([
  [
    { code: 'APP_PASSWORD_REQUIRED', title: ' Bread ' },
    { kind: 'password', title: 'Bread' },
  ],
  [{ code: 'APP_PRIVATE', reason: ' users ' }, { kind: 'noAccess' }],
  [{ code: 'APP_PRIVATE' }, { kind: 'ownerOnly', canSignIn: false }],
  [{ code: 'APP_GONE' }, null],
])('what is shown after the refusal %j', (detail, gate) => {
  expect(runnerGateFor(refusal(detail))).toEqual(gate);
});

const PORTRAIT = { display: 'standard', orientation: 'portrait' };

test.each([
  [{ type: 'duriv:runtime' }, { type: 'runtime', runtime: PORTRAIT }],
  [
    { type: 'duriv:runtime', runtime: { display: 'fullscreen', orientation: 'upside-down' } },
    { type: 'runtime', runtime: PORTRAIT },
  ],
  [{ type: 'duriv:haptics', kind: 'toString' }, null],
  [{ type: 'duriv:browser', op: 'hide' }, null],
  [
    { type: 'duriv:browser', op: 'show', reason: 'x'.repeat(500) },
    { type: 'browser', reason: 'x'.repeat(120) },
  ],
  [
    { type: 'duriv:file', name: 'list', dataUrl: 'data:text/csv;charset=utf-8;base64,YQ==' },
    { type: 'file', file: { name: 'list.csv', base64: 'YQ==' } },
  ],
  [
    { type: 'duriv:file', name: 'board.png', dataUrl: '' },
    { type: 'file', file: null },
  ],
  [null, null],
])('reads the page’s message %j', (message, expected) => {
  expect(readAppMessage(JSON.stringify(message))).toEqual(expected);
});
