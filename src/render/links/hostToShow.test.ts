import { hostToShow } from './hostToShow';

jest.mock('@/config', () => ({
  config: {
    webOrigin: 'https://qel.example',
    webAliasHost: null,
    internationalOrigin: 'https://qel.example',
    mainlandOrigin: 'https://qel-cn.example',
  },
}));

test.each([
  ['bank.com', 'https://evil.com/?bank.com', 'evil.com'],
  ['Log in at www.bank.com/login.', 'https://www.evil.com', 'evil.com'],
  ['打开bank.com查看', 'https://evil.com', 'evil.com'],
  ['https://bank.com@evil.com/a', 'https://bank.com@evil.com/a', 'evil.com'],
  ['https://bank.com:pass@evil.com/a', 'https://bank.com:pass@evil.com/a', 'evil.com'],
  ['help@bank.com', 'https://evil.com', 'evil.com'],
  ['bank.com', '//evil.com', 'evil.com'],
  ['bank.com', 'https://login.bank.com.evil.com', 'login.bank.com.evil.com'],
  ['bank.com', 'https://bаnk.com', 'xn--bnk-6cd.com'],
  ['bаnk.com', 'https://bank.com', 'bank.com'],
  ['Bank.com', 'https://www.bank.com/login', ''],
  ['https://bank.com/report.pdf?to=a.com', 'https://bank.com/report.pdf', ''],
  ['打开bank.com查看', 'https://bank.com', ''],
  ['https://münchen.de/a', 'https://xn--mnchen-3ya.de/a', ''],
  ['Our notes, v2.0 …', 'https://evil.com', ''],
  ['report.pdf', '/api/sandbox/1/files/download?path=report.pdf', ''],
  ['report.pdf', 'https://qel.example/api/sandbox/1/files/download?path=a.pdf', ''],
  ['help@bank.com', 'mailto:help@bank.com', ''],
  ['bank.com', 'no address', ''],
])('words "%s" on a link to %s need the host "%s"', (words, href, host) => {
  expect(hostToShow(words, href)).toBe(host);
});
