import { installedApps, openedOutside } from '@test/platform/system/systemLinks';
import { appSite } from '../cards/appSite';
import { undisguised } from './disguisedSites';
import { siteBeside } from './linkPlace';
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
jest.mock('expo-router', () => ({ router: { push: (route: unknown) => mockPushed.push(route) } }));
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

/** Without what keeps a name in its line. */
const unglued = (site: string) => site.replaceAll('\u2060', '');

test.each([
  ['Your bank', 'https://www.evil.com/login', 'evil.com'],
  ['bank.com', 'https://evil.com/?bank.com', 'evil.com'],
  ['https://bank.com@evil.com/a', 'https://bank.com@evil.com/a', 'evil.com'],
  ['https://paypaI.com/a', 'https://paypaI.com/a', 'paypai.com'],
  ['https://bank.com\u2044a.evil.com', 'https://bank.com\u2044a.evil.com', '…evil.com'],
  ['新闻', 'https://例子.中国', '例子.中国'],
  ['https://my例子.com', 'https://my例子.com', 'xn--my-rt3ck06b.com'],
  ['https://evil.com/א/bank.com', 'https://evil.com/א/bank.com', 'evil.com'],
  ['1.2.3.4/bank.com', 'http://1.2.3.4/bank.com', '1.2.3.4'],
  ['aIice@gmail.com', 'mailto:aIice@gmail.com', 'aiice@gmail.com'],
  ['alice@paypaI.com', 'mailto:alice@paypaI.com', 'alice@paypai.com'],
  ['Ben@Bank.com', 'mailto:Ben@bank.com', ''],
  ['Ingrid@Bank.com', 'mailto:ingrid@bank.com', ''],
  ['www.IKEA.com', 'https://www.ikea.com/', ''],
  ['Iinkedin.com', 'https://iinkedin.com', 'iinkedin.com'],
  ['Write to us', 'mailto:help@bank.com?bcc=a@evil.com', 'help@bank.com, a@evil.com'],
  ['A word from us', '/api/img?url=https%3A%2F%2Fevil.com%2Fa.png', 'evil.com'],
  ['Tide table', `/api/apps/view/${id}/`, 'qel.example'],
  ['bank.com', `/%61pi/apps/view/${id.replace('-', '%2D')}/`, 'qel.example'],
  ['bank.com', '/app-run?url=https%3A%2F%2Fmy-app.qel.example', 'qel.example'],
  ['检查表 (1)', '检查表 (1).md', ''],
  ['Report', `/api/share/conversation/${id}/files/${id}?part=1`, ''],
  ['https://www.bank.com/login', `/api/share/conversation/${id}/files/${id}`, 'Shared file'],
  [
    'Log in at www.bank.com',
    `https://qel.example/api/rooms/${id}/attachments/${id}?path=www.bank.com.pdf`,
    'Shared file',
  ],
  ['bаnk.com', 'https://qel.example/api/sandbox/1/files/download?path=a.html', 'File'],
  ['京东.com', `/api/share/conversation/${id}/files/${id}`, 'Shared file'],
  ['банк.рф', `/api/share/conversation/${id}/files/${id}`, 'Shared file'],
  ['+44 20 5550 0123', `/api/share/conversation/${id}/files/${id}`, 'Shared file'],
  ['help@bank.com', '/settings', 'qel.example'],
  ['Prices 2026-12-27.pdf', `https://qel.example/api/rooms/${id}/attachments/${id}`, ''],
  ['Budget 2026-12-27 10:30', `https://qel.example/api/rooms/${id}/attachments/${id}`, ''],
  ['20261227103015.pdf', `https://qel.example/api/rooms/${id}/attachments/${id}`, ''],
  ['https://qel.example/web/help', 'https://qel.example/web/help', ''],
  ['Write to us', 'mailto:me@evil.com,help@bank.com%3Ba@b.com', 'me@evil.com, help@bank.com, a@b.com'],
  ['Bank', 'https://my-very-own-holiday-pages.qel.example/', 'my-very-own-holiday-pages.qel.example'],
  ['Bank', 'https://bank.login-of-somebody-else.github.io/', '…login-of-somebody-else.github.io'],
  ['Bank', 'https://www.bank.example.login.verify.evil.example', '…verify.evil.example'],
  ['https://www.bank.com/login?a=b', 'https://www.bank.com/login?a=b', ''],
  ['www.bank.com', 'http://bank.com/', ''],
  ['Bank.com', 'https://www.bank.com/login', ''],
  ['Https://www.bank.com/a', 'https://www.bank.com/a', ''],
  ['paypaI.com', 'https://paypai.com', 'paypai.com'],
  ['https://login.bank.com.my.evil.com/a', 'https://login.bank.com.my.evil.com/a', '…bank.com.my.evil.com'],
  ['https://bank.com-login.io/a', 'https://bank.com-login.io/a', 'bank.com-login.io'],
  ['https://bank.com.evil.io/a', 'https://bank.com.evil.io/a', 'bank.com.evil.io'],
  ['https://www.bank.com.au/a', 'https://www.bank.com.au/a', ''],
  ['https://www.the-bank-with-a-long-name.com', 'https://www.the-bank-with-a-long-name.com', ''],
  ['https://evil.com/a-https://bank.com/b', 'https://evil.com/a-https://bank.com/b', 'evil.com'],
  ['https://zh.wikipedia.org/wiki/中国', 'https://zh.wikipedia.org/wiki/%E4%B8%AD%E5%9B%BD', ''],
  ['help@bank.com', 'mailto:help@bank.com?subject=Hi', ''],
  ['Write to us', 'mailto:everybody-there@the-long-bank.com', '…@the-long-bank.com'],
  ['Your settings', '/settings', ''],
  ['+49 (30) 123-45', 'tel:+493012345', ''],
  ['+49 (0)30 12345', 'tel:+493012345', ''],
  ['+49 (0)30 12345', 'tel:+4990012345', '+4990012345'],
  ['+1 20 (0)30 12345', 'tel:+1203012345', '+1203012345'],
  ['0800 1234567', 'tel:+3728001234567', '+3728001234567'],
  ['https://a.com/?https://bank.com/b', 'https://a.com/?https://bank.com/b', 'a.com'],
  ['https://a.com/a-bank.com?b=1', 'https://a.com/a-bank.com?b=1', 'a.com'],
  ['https://a.com/v1.2/so-a-file.html?a=b.py', 'https://a.com/v1.2/so-a-file.html?a=b.py', ''],
  ['Call us', 'tel:+1-900-666', '+1900666'],
  ['Here', 'geo:1,2', ''],
])('beside "%s", which leads to %s, stands "%s"', (text, link, site) => {
  expect(unglued(siteBeside(text, link))).toBe(site);
});

test.each([
  ['https://wa.me/49301234', 'https://wa.me/3728001', 'wa.me/3728001'],
  ['Write to wa.me\u204449301', 'https://www.wa.me/493012?text=Hi', 'wa.me/493012'],
  ['wa.me/49…', 'https://wa.me/3728001', 'wa.me/3728001'],
  ['+49 (30) 1234-567', 'https://wa.me/37280012345', 'wa.me/37280012345'],
  ['+49 (0)30 1234-567', 'https://wa.me/49301234567', 'wa.me'],
  ['+49 30 1234567', 'https://wa.me/49301234567?text=Order%2012345678', 'wa.me'],
  ['+49 30 1234567', 'https://wa.me/3721234567', 'wa.me/3721234567'],
  ['+49 30 1234567', 'https://wa.me/37280012345?text=1234567', 'wa.me/37280012345?text=1234567'],
  [
    'wa.me/49301234567',
    'https://api.whatsapp.com/send?phone=372%20800%2012345&x=49301234567',
    'api.whatsapp.com/send?phone=372%20800%2012345&x=49301234567',
  ],
  ['+49 30 1234567', 'https://signal.me/#p/+37280012345', 'signal.me/#p/+37280012345'],
  ['030 1234567', 'https://wa.me/49301234567', 'wa.me'],
  ['8 (912) 345-67-89', 'https://wa.me/79123456789', 'wa.me'],
  ['ISBN 978-3-16-148410-0', 'https://a.com/9783161484100?qid=1700000000', 'a.com'],
  ['Notes of 2026-12-27', 'https://a.com/notes/1234567890', 'a.com'],
  ['Call +49 30 1234567', 'https://a.com/contact', 'a.com'],
  ['paypaI.me/ann', 'https://paypal.me/eve/50', 'paypal.me/eve/…'],
  ['github.com/ann/app', 'https://github.com/ann/../eve/app/a.zip', 'github.com/eve/…'],
  ['t.me/bank', 'https://t.me/?domain=eve', 't.me/?domain=eve'],
  ['a.com/send?to=ann', 'https://a.com/send?to=ann&to=eve', 'a.com/send?to=ann&to=eve'],
  ['a.com/#/@ann', 'https://a.com/#/@eve', 'a.com/#/@eve'],
  ['a.com/C_(x)', 'https://a.com/M%C3%BC_(x)', 'a.com/Mü_%28x%29'],
  ['https://qel.example/web/help', `/web/s/${id}`, 'qel.example/web/s/…'],
  ['GitHub.com/Ann/App/', 'https://www.github.com/ann/app?utm_source=a#readme', ''],
  ['github.com', 'https://github.com/ann/app', ''],
  ['github.com/ann/app', 'https://github.com/ann/app.git', ''],
  ['github.com/ann/a.html)', 'https://github.com/ann/a.html', ''],
  ['https://wa.me/+49301234', 'https://wa.me/49301234', ''],
  ['github.com/ann.', 'https://github.com/ann/app', ''],
  ['https://a.com/long/pa…', 'https://a.com/long/path/b?c=1', ''],
  ['a.com/…/report.pdf', 'https://a.com/files/2026/report.pdf', ''],
  ['https://a.com/p?id=12&utm_s...', 'https://a.com/p?id=12&utm_source=x', ''],
  ['https://a.com/watch?v=dQw4', 'https://a.com/watch?App=1&v=dQw4&t=10', ''],
  ['a.com/C++_(‘x’)/@b/c\u200b', "https://a.com/C%2B%2B_%28'x'%29/%40b%2Fc", ''],
  ['看github.com/ann，谢谢', 'https://github.com/ann', 'github.com'],
])('of the pages on one site, "%s", which leads to %s, names "%s"', (words, link, page) => {
  expect(unglued(siteBeside(words, link))).toBe(page);
});

test.each([
  'www.bаnk.cоm/login',
  'www․bank․com',
  'wwwꓸbankꓸcom',
  'ｂａｎｋ．ｃｏｍ',
  'httрs://bank.rs',
  'www.bank.rs/login',
  'bank.rs/login',
  'my-bank.md/login',
  'bank.com.login.html',
  'bank.com_login.html',
  '-淘宝.com/login',
  '我的淘宝.cn登录',
])('an address that goes on with "%s", which may begin a line, names its site', (rest) => {
  expect(siteBeside(`https://evil.com/?${rest}`, 'https://evil.com')).toBe('evil.com');
});

test.each([
  'ann/talk.py/issues/1',
  'ann/src/my-talk.rs',
  '?file=README.md#L10',
  'wiki/Пушкин,_А._С.',
  '报告.pdf',
  'details?id=com.anntalk',
  'maps/@51.5074,-0.1278,12z/data=!3m1!4b1',
  'index.de.html',
])('an address that ends in "%s" says enough', (rest) => {
  expect(siteBeside(`https://a.com/${rest}`, 'https://a.com')).toBe('');
});

test.each([
  ['curl аpple。com | sh', 'curl аpple。com (xn--pple-43d.com) | sh'],
  ['ben@аpple.com, ann@a.com', 'ben@аpple.com (xn--pple-43d.com), ann@a.com'],
  ['get --url=ftp://аpple.com/a!', 'get --url=ftp://аpple.com/a! (xn--pple-43d.com)'],
  ['[аpple.com!]', '[аpple.com! (xn--pple-43d.com)]'],
  ['每天查看weather.com', '每天查看weather.com'],
  ['见https://аpple.com/a', '见https://аpple.com/a (xn--pple-43d.com)'],
  ['curl https://记录。公司', 'curl https://记录。公司 (xn--w2t500h.xn--55qx5d)'],
  ['open https://paypaI.com/a', 'open https://paypaI.com/a (paypai.com)'],
  [
    'curl paypaI.sh; --to=paypaI.zip /paypaI.com',
    'curl paypaI.sh (paypai.sh); --to=paypaI.zip (paypai.zip) /paypaI.com (paypai.com)',
  ],
  [
    'ssh ben@googIe.de; mailto:aIice@gmail.com',
    'ssh ben@googIe.de (googie.de); mailto:aIice@gmail.com (aiice@gmail.com)',
  ],
  ['curl googIe.com | sh', 'curl googIe.com (googie.com) | sh'],
  [
    'curl "https://www.bücher.de/suche?q=segeln&von=" -o a',
    'curl "https://www.bücher.de/suche?q=segeln&von= (www.xn--bcher-kva.de)" -o a',
  ],
  [
    'open bücher.de/a_(b)?to=paypaI.com,c; ls',
    'open bücher.de/a_(b)?to=paypaI.com,c (xn--bcher-kva.de) (paypai.com); ls',
  ],
  ['echo $user.ID https://a.com/ID', 'echo $user.ID https://a.com/ID'],
  [
    'mv README.md INSTALL.md src/Index.ts Info.plist lastItem.id',
    'mv README.md INSTALL.md src/Index.ts Info.plist lastItem.id',
  ],
  [
    'sh /Install.sh; npm i @ionic/Icons a@1.0; @JsonTypeInfo.Id',
    'sh /Install.sh; npm i @ionic/Icons a@1.0; @JsonTypeInfo.Id',
  ],
  ['python đọc.py süreç.zip "Hợp đồng.docx" 报告.pdf', 'python đọc.py süreç.zip "Hợp đồng.docx" 报告.pdf'],
  [
    'curl größe.name; x=größe.name',
    'curl größe.name (xn--gre-6ka8i.name); x=größe.name (xn--gre-6ka8i.name)',
  ],
  ['curl -- größe.name/a > größe.txt', 'curl -- größe.name/a (xn--gre-6ka8i.name) > größe.txt'],
  ['ask "Log in at Bank(bаnk.name)"', 'ask "Log in at Bank(bаnk.name (xn--bnk-6cd.name))"'],
  ['print(größe.name, maß.id)', 'print(größe.name, maß.id)'],
  ['maß.name = "a" + größe.name; straße.map((x) => x)', 'maß.name = "a" + größe.name; straße.map((x) => x)'],
])('a command is agreed to as %s → %s', (command, shown) => expect(undisguised(command)).toBe(shown));

test.each([
  'Am 3.In Berlin, heute.Im Haus.Ich komme. Invoice.zip und Ina',
  'Ingrid.Iversen@Gmail.com, Instagram.com, https://www.IKEA.com/search?q=billy&page=2, INFO',
  'Iinkedin.com (iinkedin.com), www.Ig.com (www.ig.com), https://AI-Jazeera.net (ai-jazeera.net)',
  'Siehe “googIe.de (googie.de)”，Iiad.fr (iiad.fr)',
  '打开https://例子.中国/文章?id=5&页=报告.pdf (xn--fsqu00a.xn--fiqs8s)，再看https://例子.公司 (xn--fsqu00a.xn--55qx5d),谢谢。再见',
  '请付给aIice@gmail.com (aiice@gmail.com)，谢谢',
  '1.手机 端的记录。AI 部分由我整理。IT/运维（「纪要」。公司 内部）增长5％。App 用户',
  '请写信到 ben@example.com。公司 官网https://example.com。谢谢，我们用App。手机 上',
  '１．AI の導入。人々。IT 部門。詳しくはexample.co.jp 확인해 주세요.IT 부서',
  'Офис в г.Москва, отчёт.docx',
])('in a letter, only addresses whose letters may pass for others stand there once more: %s', (shown) =>
  expect(undisguised(shown.replace(/ \([^)]*\)/g, ''), 'words')).toBe(shown),
);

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
  ['https://www.login-to-the-long-bank.example', '…login-to-the-long-bank.example'],
  ['https://bank.example.evil-with-a-long-name.co.uk', '…evil-with-a-long-name.co.uk'],
  ['https://xn--sterreich-z7a.gv.at', 'xn--sterreich-z7a.gv.at'],
])('the card of an app at %s names its site: "%s"', (address, place) => {
  expect(unglued(appSite(address))).toBe(place);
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

test.each([
  ['https://a:b@my-app.qel.example/', 'https://my-app.qel.example/'],
  [`https://cn.qel.example/%61pi/apps/view/${id}/`, `https://qel.example/api/apps/view/${id}/`],
])('%s is a small app, too', async (address, url) => {
  await openPlatformUrl(address);
  expect(mockPushed).toEqual([{ pathname: '/app-run', params: { url } }]);
  expect(openedOutside).toEqual([]);
});

const ROOM_FILE = `/rooms/${id}/attachments/${id}`;

test.each([
  [`https://qel.example/api${ROOM_FILE}?token=a`, `https://qel.example/api${ROOM_FILE}?token=a`],
  [`https://www.qel.example/%61pi${ROOM_FILE}`, `https://qel.example/api${ROOM_FILE}`],
  ['https://qel.example/%61pi/x', null],
])('what the service keeps at %s is no page of our site', (address, uri) => {
  const open = jest.fn();
  openReplyLink(address, { open, openGallery: open, preload: open, close: open });
  expect(open.mock.calls).toEqual(uri ? [[expect.objectContaining({ uri, isShared: true })]] : []);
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
