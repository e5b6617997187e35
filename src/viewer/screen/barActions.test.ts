import type { PreviewAction } from '@/files/viewerItem';
import { barActions } from './barActions';

const OPEN = 'Open in another app';
const action = (label: string, id?: PreviewAction['id']): PreviewAction => ({
  id,
  label,
  onPress: async () => {},
});
const save = action('Save', 'save');
const share = action('Share…', 'share');
const openOther = action(OPEN, 'open');
const callersOpen = action(OPEN);
const rename = action('Rename');
const print = action('Print');

test.each([
  ['a picture of a chat', [save, share], false, { save, share, menu: [], openElsewhere: null }],
  ['a document', [openOther], false, { save: null, share: openOther, menu: [], openElsewhere: openOther }],
  [
    'a document with more',
    [rename, openOther],
    false,
    { save: null, share: null, menu: [openOther, rename], openElsewhere: openOther },
  ],
  [
    'a picture of the library',
    [save, action(OPEN, 'share')],
    true,
    { save, share: action(OPEN, 'share'), menu: [] },
  ],
  [
    'a library file with actions of its caller',
    [print, callersOpen, rename],
    true,
    { save: null, share: callersOpen, menu: [print, rename], openElsewhere: callersOpen },
  ],
  ['no actions', [], true, { save: null, share: null, menu: [], openElsewhere: null }],
])('buttons for %s', (_, actions, isLibraryFile, expected) => {
  const plain = (value: unknown) => JSON.parse(JSON.stringify(value));
  expect(plain(barActions(actions, isLibraryFile, OPEN))).toMatchObject(plain(expected));
});
