import { SEEDED_CHATS } from '@service/chats/seeds/seedIds';
import { SEEDED_PROJECTS } from '@service/projects/seedIds';
import { onPhone } from './onPhone';

const on = onPhone();

const CHAT = `/chat/${SEEDED_CHATS.samples}`;
const ROOM = '/rooms/d1000000-0000-4000-8000-000000000002';
const SITE = '/app-site/a1000000-0000-4000-8000-000000000001';
const POST = '/community/c1000000-0000-4000-8000-000000000001';

/** The page, a text of the sheet, and the buttons that open it. */
test.each<[string, string, ...(string | RegExp)[]]>([
  ['/', 'Top hybrid model', /^Choose model/],
  ['/', 'My computers', /^Computers the AI can use/],
  ['/', 'Clone a voice', 'Voice'],
  [CHAT, 'Legal & compliance', 'Add attachment', /^Skills/],
  [CHAT, 'Social content', 'Add attachment', /^Connectors/],
  [CHAT, 'Choose friends', 'More', 'Add people'],
  [CHAT, 'A weekend away', 'More', 'Add to project'],
  [CHAT, 'Save', 'More', 'Rename'],
  [CHAT, 'View all in Files', 'More', 'Files'],
  [CHAT, 'Cancel', 'More', 'Delete conversation'],
  [ROOM, 'Photos', 'Add attachment'],
  [ROOM, 'Cancel', 'More', 'Clear chat history'],
  [ROOM, 'Fraud or spam', 'More', 'Report'],
  [ROOM, 'Remove friend?', 'More', 'Remove friend'],
  [SITE, 'Unpublish?', 'Unpublish'],
  [SITE, 'Choose friends', 'Manage', 'Friends'],
  [SITE, 'Require password', 'Manage', /^Anyone with the link/],
  [POST, 'Fraud or spam', 'More', 'Report'],
  ['/account-security-edit?kind=phone', 'Macao +853', /^Country or region/],
  ['/auto-review', 'Ask every time', 'New rule'],
  ['/avatar-settings', 'Choose a voice', 'More for Lena', 'Change voice'],
  ['/avatar-settings', 'Take a photo', /^From a photo/],
  ['/cloud-computer', 'Yours alone', /^Privacy & security/],
  ['/cloud-computer', 'Reset this computer?', 'Reset this computer'],
  ['/computer-files', 'Copy path', 'More report.pdf'],
  ['/computer-screen', 'Attic PC', /^Choose computer/],
  ['/computer-screen', 'Remove “MacBook”?', 'Remove this computer'],
  ['/computers', 'Let QEL AI use your computer', 'Add computer'],
  ['/files', 'Last opened', 'Sort and filter'],
  ['/files', 'Delete file?', 'More notes.md', 'Delete'],
  ['/memory', 'Reset all memory?', 'Reset memory'],
  ['/memory', 'Pause memory', 'Generate memory from chats'],
  ['/memory', 'Harbour engineer in Lisbon', /^Profile/],
  ['/privacy-and-terms', 'Withdraw consent?', /^AI Data Sharing/],
  ['/projects', 'Create a project', 'New project'],
  [`/project/${SEEDED_PROJECTS[0]}`, 'Save', /^Instructions/],
  ['/settings', 'Dark', /^Appearance/],
  ['/settings', '简体中文', /^Language/],
  ['/skill/s-own-newsletter', 'Cancel', 'Delete skill'],
  ['/skills', 'Import from GitHub', 'New skill'],
  ['/today-tasks', 'Create manually', 'New scheduled task'],
  ['/today-tasks', 'Run location', /^News at eight/, 'Edit scheduled task'],
  ['/usage/storage', 'Open', /^More/],
  ['/voice-settings', 'Read this aloud', /^Clone a voice/],
])('%s: %s', async (address, seen, ...presses) => {
  const { phone } = on;
  await phone.open(address);
  for (const name of presses) await phone.press(name);
  await phone.until(() => phone.hasSheet() && phone.onTop().includes(seen), seen);
  await phone.settled();
  expect(await phone.coveredFields()).toEqual([]);
  while (phone.hasSheet()) {
    phone.goBack();
    await phone.settled();
  }
});
