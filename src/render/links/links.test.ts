import { installedApps, openedOutside } from '@test/platform/system/systemLinks';
import {
  isMiniAppDocumentUrl,
  miniAppSiteHost,
  miniAppSiteLaunch,
  miniAppSiteShareUrl,
  miniAppTokenFromUrl,
} from './miniAppLinks';
import { openPlatformUrl } from './openPlatformUrl';
import { openReplyLink } from './openReplyLink';
import { parseShareViewerLink, parseShareViewerPath, shareViewerToken } from './shareViewerLinks';

const mockPushed: unknown[] = [];
jest.mock('expo-router', () => {
  const push = (route: unknown) => mockPushed.push(route);
  return { router: { push, replace: push, canGoBack: () => false } };
});
jest.mock('@/config', () => ({
  config: {
    webOrigin: 'https://qel.example',
    webAliasHost: null,
    internationalOrigin: '',
    mainlandOrigin: 'https://qel-cn.example',
  },
}));

const ID = '0B5B6F9E-3D0A-4C58-9D43-1F1F3F3C7A01';
const id = ID.toLowerCase();
const APP = `https://qel.example/api/apps/view/${ID}`;

beforeEach(() => {
  mockPushed.length = 0;
  openedOutside.length = 0;
  installedApps.clear();
});

test.each([
  [`https://cn.qel.example:8443/web/SHARE/${ID}/?a`, { kind: 'file', token: id }],
  [`https://qel.example/api/share/conversation/${ID}/files/${ID}`, { kind: 'chat', token: id }],
  [`https://qel.example/api/knowledge-base/shared/${ID}/download?a`, { kind: 'file', token: id }],
  [
    `https://qel.example/api/knowledge-base/shared/${ID}/download?${'x'.repeat(600)}`,
    { kind: 'file', token: id },
  ],
  [
    `https://a@qel.example.//%61pi/x/..%2fknowledge-base/shared/${ID.replace('-', '%2D')}/%64ownload%ff`,
    { kind: 'file', token: id },
  ],
  [`http://qel-cn.example/app-api/knowledge-base/shared/${ID}/download`, { kind: 'file', token: id }],
  [`https://qel.example.evil/web/s/${ID}`, null],
  [`https://qel.example/web/s/${ID}?${'x'.repeat(600)}`, null],
  [`/web/s/${ID}`, null],
])('the shared content behind %s', (address, link) => {
  expect(parseShareViewerLink(address)).toEqual(link);
});

test('a share is also opened by a path, a link of the app, or its record', () => {
  expect(parseShareViewerPath(`web/s/${id}`)).toEqual({ kind: 'chat', token: id });
  expect(parseShareViewerPath(`duriv://web/share/${id}`)).toEqual({ kind: 'file', token: id });
  expect(shareViewerToken({ share_token: 'x', url: `https://qel.example/web/s/${ID}` })).toBe(id);
});

test.each([
  [APP, id],
  [`${APP}/a/b.html`, id],
  [APP.replace('https', 'http'), null],
  [APP.replace('qel', 'www.qel'), null],
  [APP.replace('//', '//qel.example@evil.example/'), null],
])('the mini-app behind %s', (address, token) => {
  expect(miniAppTokenFromUrl(address)).toBe(token);
});

test.each([
  ['/a_b/c.HTML', true],
  ['/', true],
  ['/a.b/c.html', false],
  ['/c.htm', false],
])('a page of a mini-app: %s', (path, isPage) => {
  expect(isMiniAppDocumentUrl(APP + path, ID)).toBe(isPage);
});

test.each([
  ['https://My-App.qel.example?x', 'my-app.qel.example'],
  ['https://a.qel.example', 'a.qel.example'],
  ['https://ab.qel.example', null],
  ['https://admin.qel.example/', null],
  ['https://a.b.qel.example/', null],
  ['http://my-app.qel.example/', null],
])('the published app at %s', (address, host) => {
  expect(miniAppSiteHost(address)).toBe(host);
});

test('a published app starts only when all its addresses are on its site', () => {
  const reply = {
    site_url: 'https://my-app.qel.example/',
    site_access_url: 'https://my-app.qel.example/?duriv_access=1',
    site_launch_url: 'https://my-app.qel.example/x',
  };
  expect(miniAppSiteLaunch(reply)?.host).toBe('my-app.qel.example');
  expect(miniAppSiteLaunch({ ...reply, site_launch_url: 'https://other.qel.example/' })).toBeNull();
  expect(miniAppSiteLaunch({ ...reply, site_access_url: reply.site_url })).toBeNull();
  expect(miniAppSiteShareUrl(reply, `${APP}/docs/a.html?v=2b`)).toBe(
    'https://my-app.qel.example/docs/a.html?v=2b',
  );
  expect(miniAppSiteShareUrl(reply, `${APP}/_g/a.html?v=2B`)).toBe('https://my-app.qel.example/');
});

test.each([
  ['https://www.douyin.com/video/123', 'snssdk1128://aweme/detail/123'],
  ['https://www.douyin.com/user/abc', 'https://www.douyin.com/user/abc'],
  ['https://youtu.be/a-b?t=1', 'vnd.youtube://watch?v=a-b'],
  ['https://m.youtube.com/watch?t=1&v=a-b', 'vnd.youtube://watch?v=a-b'],
  ['https://youtube.com/mybank?v=a-b', 'https://youtube.com/mybank?v=a-b'],
  ['https://youtube.com/mybank#youtu.be/a-b', 'https://youtube.com/mybank#youtu.be/a-b'],
  ['https://detail.tmall.com/item.htm?sku=1&id=66', 'taobao://item.taobao.com/item.htm?id=66'],
  ['https://my-shop.tmall.com/item.htm?id=66', 'https://my-shop.tmall.com/item.htm?id=66'],
  ['https://m.weibo.cn/detail/66', 'sinaweibo://detail?mblogid=66'],
  ['https://weibo.com/mybank?detail/66', 'https://weibo.com/mybank?detail/66'],
  ['https://66.html@item.jd.com/10.html', expect.stringContaining('%2210%22')],
  ['https://youtube.com.evil.example/watch?v=1', 'https://youtube.com.evil.example/watch?v=1'],
  ['https://www.zhihu.com/question/1/answer/2', 'https://www.zhihu.com/question/1/answer/2'],
  ['https://www.openrice.com/en/hongkong/r/x-r1', 'https://www.openrice.com/en/hongkong/r-x-r1'],
])('%s leaves the app as %s', async (address, outside) => {
  for (const app of ['snssdk1128', 'vnd.youtube', 'taobao', 'sinaweibo', 'openapp.jdmobile'])
    installedApps.add(app);
  await openPlatformUrl(address);
  expect(openedOutside).toEqual([outside]);
  expect(mockPushed).toEqual([]);
});

test('the id of an item is encoded, so that it adds no parameters to a deep link', async () => {
  installedApps.add('weibo').add('sinaweibo');
  await openPlatformUrl('https://a.example', { platformId: 'weibo', id: '1&action=pay' });
  expect(openedOutside).toEqual(['sinaweibo://detail?mblogid=1%26action%3Dpay']);
});

test('pages of the product open in the app, those that only look alike outside', async () => {
  await openPlatformUrl(`https://qel.example/web/s/${id}`);
  await openPlatformUrl(APP);
  await openPlatformUrl(APP.replace('qel', 'evil'));
  expect(mockPushed).toEqual([
    { pathname: '/shared-chat', params: { token: id } },
    { pathname: '/app-run', params: { url: APP } },
  ]);
  expect(openedOutside).toEqual([APP.replace('qel', 'evil')]);
});

test.each([
  ['https://a:b@my-app.qel.example/', 'https://my-app.qel.example/'],
  [`https://cn.qel.example/%61pi/apps/view/${id}/`, `https://qel.example/api/apps/view/${id}/`],
])('%s is a small app, too', async (address, url) => {
  await openPlatformUrl(address);
  expect(mockPushed).toEqual([{ pathname: '/app-run', params: { url } }]);
  expect(openedOutside).toEqual([]);
});

test.each([
  ['https://www.qel.example/web/invite/ABC234?from=mail', ['/web/invite/ABC234'], []],
  [`https://qel.example/web/add/u/${id}`, [`/web/add/u/${id}`], []],
  ['https://cn.qel.example/mine/apps/', ['/(tabs)/files'], []],
  ['https://evil.example/web/invite/ABC234', [], ['https://evil.example/web/invite/ABC234']],
])('a link in a reply to %s', (address, pages, outside) => {
  const open = jest.fn();
  openReplyLink(address, { open, openGallery: open, preload: open, close: open });
  expect([mockPushed, openedOutside]).toEqual([pages, outside]);
});

const ROOM_FILE = `/rooms/${id}/attachments/${id}`;

test.each([
  [`https://qel.example/api${ROOM_FILE}?token=a`, `https://qel.example/api${ROOM_FILE}?token=a`],
  [`https://www.qel.example/%61pi${ROOM_FILE}`, `https://qel.example/api${ROOM_FILE}`],
  ['https://qel.example/%61pi/x', null],
])('a file of our API at %s opens in the viewer, never in a browser', (address, uri) => {
  const open = jest.fn();
  openReplyLink(address, { open, openGallery: open, preload: open, close: open });
  expect(open.mock.calls).toEqual(uri ? [[expect.objectContaining({ uri })]] : []);
  expect([...mockPushed, ...openedOutside]).toEqual([]);
});

test.each([
  'https://qel.example/web/help',
  'https://qel.example/pay?to=/api/',
  'https://a:b@router.example/api/',
])('the browser gets %s', async (address) => {
  await openPlatformUrl(address);
  expect(openedOutside).toEqual([address]);
});
