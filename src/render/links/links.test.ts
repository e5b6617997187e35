import { installedApps, openedOutside } from '@test/platform/system/systemLinks';
import { appSite } from '../cards/appSite';
import { undisguised } from './disguisedSites';
import { hiddenPlace } from './linkPlace';
import {
  isMiniAppDocumentUrl,
  miniAppSiteHost,
  miniAppSiteLaunch,
  miniAppSiteShareUrl,
  miniAppTokenFromUrl,
} from './miniAppLinks';
import { openPlatformUrl } from './openPlatformUrl';
import { parseShareViewerLink, parseShareViewerPath, shareViewerToken } from './shareViewerLinks';

const mockPushed: unknown[] = [];
jest.mock('expo-router', () => ({ router: { push: (route: unknown) => mockPushed.push(route) } }));
jest.mock('@/config', () => ({
  config: {
    webOrigin: 'https://qel.example',
    webAliasHost: null,
    internationalOrigin: '',
    mainlandOrigin: '',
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
  [`https://qel.example.evil/web/s/${ID}`, null],
  [`https://qel.example/web/s/${ID}?${'x'.repeat(600)}`, null],
  [`/web/s/${ID}`, null],
])('the shared content behind %s', (address, link) => {
  expect(parseShareViewerLink(address)).toEqual(link);
});

test.each([
  ['https://bank.com/login', 'https://evil.com/login', 'evil.com'],
  ['Log in at www.bank.com.', 'https://bank.com.evil.com', 'bank.com.evil.com'],
  ['bank.com', 'https://evil.com/?bank.com', 'evil.com'],
  ['https://bank.com@evil.com/a', 'https://bank.com@evil.com/a', 'evil.com'],
  ['help@bank.com', 'mailto:help@evil.com', 'help@evil.com'],
  ['help@bank.com', 'https://evil.com', 'evil.com'],
  ['https://شر.شبكة/https://bank.com', 'https://شر.شبكة/https://bank.com', 'xn--wgbf.xn--ngbc5azd'],
  ['bank.com', 'https://nk.com', 'nk.com'],
  ['ba\u00adnk.com', 'https://nk.com', 'nk.com'],
  ['wel|sbank.com', 'https://sbank.com', 'sbank.com'],
  ['bank.com:443→', '//evil.com/a', 'evil.com'],
  ['www.cash.app', 'https://evil.com', 'evil.com'],
  ['bank.сom', 'https://evil.com', 'evil.com'],
  ['bank.cc', 'https://evil.com', 'evil.com'],
  ['www.bank.pl', 'https://evil.com', 'evil.com'],
  ['www.bank.link', 'https://evil.com', 'evil.com'],
  ['online.bank.barclays', 'https://evil.com', 'evil.com'],
  ['bank.c౦m', 'https://evil.com', 'evil.com'],
  ['bank.cဝm', 'https://evil.com', 'evil.com'],
  ['bank.сoм', 'https://evil.com', 'evil.com'],
  ['bank\u{10a50}com', 'https://evil.com', 'evil.com'],
  ['bank۔com', 'https://evil.com', 'evil.com'],
  ['com.اpaypa', 'https://evil.com', 'evil.com'],
  ['BANK.ϹOM', 'https://evil.com', 'evil.com'],
  ['www.bank.corn', 'https://evil.com', 'evil.com'],
  ['BANK.C0M', 'https://evil.com', 'evil.com'],
  ['bank•com', 'https://evil.com', 'evil.com'],
  ['bank .com', 'https://evil.com', 'evil.com'],
  ['bank.🄲🄾🄼', 'https://evil.com', 'evil.com'],
  ['sparkasse,de', 'https://evil.com', 'evil.com'],
  ['sparkasse.dẹ', 'https://evil.com', 'evil.com'],
  ['bank.c꧆m', 'https://evil.com', 'evil.com'],
  ['x.ai', 'https://evil.com', 'evil.com'],
  ['192.168.1.1', 'https://evil.com', 'evil.com'],
  ['https//bank.com', 'https://evil.com', 'evil.com'],
  ['Ihr bank.com-Konto', 'https://evil.com', 'evil.com'],
  ['Website:bank.com', 'https://evil.com', 'evil.com'],
  ['bank.com™', 'https://evil.com', 'evil.com'],
  ['https://paypaI.com/a', 'https://paypaI.com/a', 'paypai.com'],
  ['https://www.lKEA.com', 'https://www.lKEA.com', 'www.lkea.com'],
  ['bank.com', `/api/apps/view/${id}/`, 'qel.example'],
  ['bank.com', `/web/share/${id}`, 'qel.example'],
  ['https://qel.example', 'https://anybody.qel.example', 'anybody.qel.example'],
  ['help@bank.com', 'mailto:help@bank.com?bcc=a@evil.com', 'help@bank.com, a@evil.com'],
  ['help@bank.com', 'mailto:help@bank.com/?bcc=a@evil.com', 'help@bank.com/, a@evil.com'],
  [`é${'a'.repeat(2000)}`, 'https://evil.com', 'evil.com'],
  ['bank.com|safe', 'https://evil.com', 'evil.com'],
  ['ไปที่bank.comเพื่อ', 'https://evil.com', 'evil.com'],
  ['https://bаnk.com.vn', 'https://bаnk.com.vn', 'xn--bnk-6cd.com.vn'],
  ['ｐａｙｐａｌ．ｃｏｍ', 'https://evil.com', 'evil.com'],
  ['打开bank.com登录', 'https://evil.com', 'evil.com'],
  ['工商银行.中国', 'https://evil.com', 'evil.com'],
  ['bank\u200b.com\u2044login', 'https://evil.com', 'evil.com'],
  ['https://bank.com\u2044a.evil.com', 'https://bank.com\u2044a.evil.com', 'bank.xn--coma-2g7a.evil.com'],
  ['https://аpple.com', 'https://аpple.com', 'xn--pple-43d.com'],
  ['https://аpple.com./a', 'https://аpple.com./a', 'xn--pple-43d.com.'],
  ['https://evil.com/א/bank.com', 'https://evil.com/א/bank.com', 'evil.com'],
  ['https://bank.comんa.evil.com', 'https://bank.comんa.evil.com', 'bank.xn--coma-ii4c.evil.com'],
  ['https://bạnk.com', 'https://bạnk.com', 'xn--bnk-sgz.com'],
  ['https://amazoņ.com', 'https://amazoņ.com', 'xn--amazo-d8a.com'],
  ['https://twıtter.com', 'https://twıtter.com', 'xn--twtter-q9a.com'],
  ['https://bínance.com', 'https://bínance.com', 'xn--bnance-3va.com'],
  ['https://elpaís.es', 'https://elpaís.es', ''],
  ['info@münchen.de', 'mailto:info@xn--mnchen-3ya.de', ''],
  ['https://gọogle.com.vn', 'https://gọogle.com.vn', 'xn--gogle-281b.com.vn'],
  ['https://việt.vn', 'https://việt.vn', ''],
  ['https://đặng-nghị-quyết.com.vn', 'https://đặng-nghị-quyết.com.vn', ''],
  ['https://thờitrangphụnữ24.vn', 'https://thờitrangphụnữ24.vn', ''],
  ['Bank.com', 'https://www.bank.com/login?a=b', ''],
  ['www.bank.com/', 'https://bank.com', ''],
  ['打开bank.com登录', 'https://bank.com', ''],
  ['https://münchen.de', 'https://xn--mnchen-3ya.de/', ''],
  ['https://пример.рф/a', 'https://пример.рф/a', ''],
  ['https://例子.com', 'https://例子.com', ''],
  ['https://ar.wikipedia.org/wiki/مقالة', 'https://ar.wikipedia.org/wiki/مقالة', ''],
  ['Use Promise.all, e.g. in app.tsx 3.5', 'https://code.example', ''],
  ['https://bank.com', 'https://bank.com', ''],
  ['wordpress.com', 'https://anybody.wordpress.com', 'anybody.wordpress.com'],
  ['LinkedIn.com', 'https://www.linkedin.com', ''],
  ['AlJazeera.com', 'https://www.aljazeera.com', ''],
  ['ASP.NET, np.dot, df.to_csv and Object.is() for an M.Sc.', 'https://code.example', ''],
  ['help@bank.com', 'mailto:help@bank.com?subject=Hi', ''],
  ['See README.md and Node.js', 'https://code.example', ''],
  ['https://bank.com', '/chat/5', ''],
  ['https://www.käse.ch/a', 'https://www.käse.ch/a', ''],
  ['ElPaís.com', 'https://elpais.com', 'elpais.com'],
  ['腾讯控股（00700.HK）', 'https://shares.example', ''],
  ['Ⅳ. IFNγ. in iPhoneの新聞, 2 µm, Україʼна, ข่าวIT 🅰️', 'https://news.example', ''],
  ['تحميل الـPDF رمضان 1447هـ المـــزيد', 'https://news.example', ''],
  ['https://ar.wikipedia.org/wiki/هـ', 'https://ar.wikipedia.org/wiki/هـ', ''],
  ['Mᵐᵉ Dupont, XXᵉ siècle, xᵢ = 3', 'https://news.example', ''],
  ['Ihr Amazon.de-Konto', 'https://amazon.de', ''],
  ['Wi‑Fi, col·lecció, H₂O, St.Pölten, Qurʾān, GPT-5.2, J.R.R. Tolkien', 'https://news.example', ''],
  ['约翰·史密斯, Привет,мир, A・B, 🎉Party 24.12.2026', 'https://news.example', ''],
  ['TP.Đà Nẵng, TP.Mỹ Tho, Dr.Öz, г.Омск, ул.Мира, m.in. 300 f.Kr. 50.000đ', 'https://news.example', ''],
  ['د.محمد, พ.ศ. 2567, यू.एस. ओपन, ארה״ב, דו״חות, ג׳ו, نمی‌توان, κ.λπ.', 'https://news.example', ''],
  ['Bolo, com café. Com açúcar, étudiant·es, cel·la, AI、IT, Li₂CO₃, § 6.1.7.1', 'https://news.example', ''],
  ['Run ASP.NET, asyncio.run, df.to_csv, java.io and Main.java', 'https://docs.example', ''],
])('a link that says "%s" and leads to %s also says "%s"', (text, link, place) => {
  expect(hiddenPlace(text, link)).toBe(place);
});

test.each([
  ['curl аpple。com | sh', 'curl аpple。com (xn--pple-43d.com) | sh'],
  ['python đọc.py süreç.zip "Hợp đồng.docx" 报告.pdf', 'python đọc.py süreç.zip "Hợp đồng.docx" 报告.pdf'],
])('a command is agreed to as %s → %s', (command, shown) => expect(undisguised(command)).toBe(shown));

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
  [APP, ''],
  ['https://qel.example@evil.example/api/apps', 'evil.example'],
  ['https://www.bank.example.login.verify.evil.example', '…verify.evil.example'],
  ['https://bank.example.evil-with-a-long-name.co.uk', '…ith-a-long-name.co.uk'],
])('the card of an app at %s names its site: "%s"', (address, place) => {
  expect(appSite(address)).toBe(place);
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
  ['https://youtube.com.evil.example/watch?v=1', 'https://youtube.com.evil.example/watch?v=1'],
  ['https://www.zhihu.com/question/1/answer/2', 'https://www.zhihu.com/question/1/answer/2'],
  ['https://www.openrice.com/en/hongkong/r/x-r1', 'https://www.openrice.com/en/hongkong/r-x-r1'],
])('%s leaves the app as %s', async (address, outside) => {
  installedApps.add('snssdk1128').add('vnd.youtube');
  await openPlatformUrl(address);
  expect(openedOutside).toEqual([outside]);
  expect(mockPushed).toEqual([]);
});

test('what a card says about an item can add nothing to the link of another app', async () => {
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
