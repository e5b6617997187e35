import { isSshPage, readSshMessage, sshPageAddress } from './sshEmbed';

const PAGE = 'https://qel.example/web/ssh-embed?device=ssh-1a';

test.each([
  ['ssh-1a', PAGE],
  ['', 'https://qel.example/web/ssh-embed'],
  ['device-1', 'https://qel.example/web/ssh-embed'],
])('address of the page for device "%s"', (deviceId, address) => {
  expect(sshPageAddress('https://qel.example/', deviceId)).toBe(address);
});

test.each([
  ['https://qel.example/web/ssh-embed?device=ssh-2', true],
  ['https://qel.example/web/ssh-embed/x', false],
  ['https://qel.example/', false],
  ['https://qel.example.evil.example/web/ssh-embed', false],
  ['javascript:alert(1)', false],
])('%s may be opened by the page: %s', (address, isAllowed) =>
  expect(isSshPage(address, PAGE)).toBe(isAllowed),
);

test.each([
  ['{"kind":"ssh-saved","device":"ssh-0af","name":"Rack"}', { kind: 'ssh-saved', name: 'Rack' }],
  ['{"kind":"ssh-saved","device":"ssh-0AF","name":"Rack"}', null],
  ['{"kind":"ssh-open"}', null],
  ['{"kind"', null],
])('message %s is read as %j', (data, message) => expect(readSshMessage(data)).toEqual(message));
