import { session } from '@/api/session/session';
import type { ViewerItem } from '@/files/viewerItem';
import { prepareItem } from './prepareItem';

jest.mock('@/config', () => ({
  config: {
    internationalOrigin: 'https://qel.example',
    mainlandOrigin: 'https://cn.example',
    webOrigin: 'https://www.qel.example',
    webAliasHost: null,
  },
}));

const CHAT = 'https://qel.example/api/sandbox/c/files/download?path=a';
const LIBRARY = 'https://qel.example/api/knowledge-base/preview?file_id=7';
const doNothing = async () => {};

function actionsOf(item: ViewerItem) {
  const prepared = prepareItem(item, ({ uri, name, text }) => [
    { id: 'save', label: `${name} ${uri ?? text}`, onPress: doNothing },
    { id: 'share', label: `${name} ${uri ?? text}`, onPress: doNothing },
  ]);
  return prepared.actions.map(({ label }) => label);
}

beforeEach(() => session.setAuth({ id: 'u' }, 'secret', 'refresh'));

test('addresses lose their access token, which changes', () => {
  const { uri, pages } = prepareItem({ uri: `${CHAT}&token=old`, pages: [`${CHAT}&token=old`] }, () => []);
  expect([uri, ...pages]).toEqual([CHAT, CHAT]);
});

test.each<[string, ViewerItem, string, string]>([
  ['a copy on this device', { uri: 'file:///a.png', sourceUri: CHAT }, 'file:///a.png', 'file:///a.png'],
  ['a text', { text: 'Hello' }, 'Hello', 'Hello'],
])('actions work on %s', (_, item, saved, shared) => {
  const name = item.name ?? 'undefined';
  expect(actionsOf(item)).toEqual([`${name} ${saved}`, `${name} ${shared}`]);
});

test('"save" uses the picture that the server made from a file, "share" the file itself', () => {
  const stored = LIBRARY.replace('preview', 'download');
  expect(actionsOf({ name: 'boat.PSD', fileId: '7', uri: LIBRARY })).toEqual([
    `boat ${LIBRARY}&as=image-v1`,
    `boat.PSD ${stored}`,
  ]);
  expect(actionsOf({ name: 'a.svg', uri: 'file:///a.svg', sourceUri: CHAT })).toEqual([
    `a ${CHAT}&as=image-v2`,
    `a.svg ${CHAT}`,
  ]);
});

test('a caller’s actions replace the usual ones, and a file without a usable address has none', () => {
  expect(prepareItem({ uri: CHAT, actions: [] }, () => [{ label: 'x', onPress: doNothing }]).actions).toEqual(
    [],
  );
  expect(actionsOf({ uri: 'ph://1' })).toEqual([]);
});
