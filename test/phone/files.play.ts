import { onPhone } from './onPhone';

const on = onPhone();

beforeAll(async () => {
  await on.phone.say('demo files');
  await on.phone.sees(/three versions/);
});

const PICTURE = /ExpoImage$/;
const PAGE = /^RNCWebView$/;

/** What is seen of each file: a text, or the view that draws it. */
test.each<[string, RegExp]>([
  ['coast.jpg', PICTURE],
  ['boat.svg', PICTURE],
  ['scan.tiff', PICTURE],
  ['waves.mp4', /ExpoVideo/],
  ['voice.mp3', /^voice.mp3$/],
  ['handbook.pdf', PAGE],
  ['september.odp', PICTURE],
  ['sales.csv', PAGE],
  ['berths.xlsx', PAGE],
  ['station.json', /Harbour north/],
  ['tide.log', /tide 2\.00 m/],
  ['sailing.md', /Before you sail/],
  ['tides.html', /Tide table/],
  ['logbooks.zip', /^37 files/],
  ['empty.zip', /^This archive is empty$/],
  ['broken.zip', /^Can’t read this archive$/],
  ['lighthouse.glb', PAGE],
  ['logo.ai', /^Preview isn’t available/],
  ['deleted.pdf', /^This file was deleted$/],
])('%s', async (name, seen) => {
  const { phone } = on;
  expect(phone.tapLink(name)).toBe(true);
  await phone.until(() => phone.draws(seen), seen);
  await phone.settled();
  phone.goBack();
  await phone.settled();
  expect(phone.controls()).toContain('Regenerate');
});

test('a page in a file stays until it has told what it stores in its last moment', async () => {
  const { phone } = on;
  const asked: string[] = [];
  phone.answer('RNCWebView.injectJavaScript', (script: string) => void asked.push(script));
  const open = async () => {
    await phone.press(/^tidesWeb page/);
    return phone.until(() => phone.view('RNCWebView'), 'the page');
  };
  const page = await open();
  const say = (data: string) => phone.native().send(page, 'topMessage', { url: 'about:blank', data });
  phone.goBack();
  await phone.until(() => asked.some((script) => script.includes('"last words"')), 'the question');
  say('hears its end');
  await phone.settled();
  say('{"says":"stores","changed":{"album":"Ten photos"}}');
  say('last words');
  await phone.until(() => !phone.hasSheet(), 'the chat');
  expect(JSON.stringify((await open()).props).includes('Ten photos')).toBe(true);
});
