import { BEN, CLEO } from '../account/seededAccounts';
import { SEEDED_CHATS } from '../chats/seeds/seedIds';
import { serverTime } from '../core/time';
import { seededFileId } from '../files/state';
import { sharedMessage as message } from './seedMessage';
import { type Access, newChatShare, newFileShare, type Share } from './state';

const token = (kind: string, number: number) =>
  `${kind}0000000-0000-4000-8000-${String(number).padStart(12, '0')}`;

/** Ben's links by the answer that they give. `removed` ones no longer exist. */
const tokensOf = (kind: string) => ({
  open: token(kind, 1),
  password: token(kind, 2),
  friends: token(kind, 3),
  private: token(kind, 4),
  removed: token(kind, 5),
  expiredSignIn: token(kind, 6),
});

export const SEEDED_LINKS = {
  chat: { ...tokensOf('d'), hostile: token('d', 10) },
  file: {
    ...tokensOf('e'),
    table: token('e', 10),
    photo: token('e', 11),
    longName: token('e', 12),
    drawing: token('e', 13),
    folder: token('e', 14),
  },
} as const;

const ACCESS: readonly (readonly [Exclude<keyof ReturnType<typeof tokensOf>, 'removed'>, Partial<Access>])[] =
  [
    ['open', { visibility: 'link' }],
    ['password', { visibility: 'link', password: 'open1234' }],
    ['friends', { visibility: 'users', grants: [{ accountId: CLEO, at: serverTime() }] }],
    ['private', {}],
    ['expiredSignIn', { visibility: 'link' }],
  ];

const fileAddress = (path: string) =>
  `/api/sandbox/${SEEDED_CHATS.samples}/files/download?path=${encodeURIComponent(path)}`;

const picture = (name: string) => ({ type: 'image', name, sandboxPath: `uploads/${name}` });

const aboutPictures = [
  message(true, ['Which of these is the coast? https://example.com/coasts', picture('garden.jpg')], 1),
  message(
    false,
    `This one, **in the evening**:\n\n![The coast](${fileAddress('uploads/coast.jpg')})\n\nMore stands in the [report](${fileAddress('uploads/report.pdf')}).`,
    2,
  ),
  message(true, 'Thank you!', 3),
  message(false, '| Place | Metres |\n|---|---|\n| Pier | 4 |\n| Lighthouse | 31 |', 4),
];

const hostile = [
  message(
    true,
    ['<script>alert(1)</script> javascript:alert(1) https://user:secret@example.com/', picture('plan.svg')],
    1,
  ),
  message(
    false,
    [
      '<img src=x onerror="alert(1)"><iframe src="https://example.com"></iframe>',
      '[press me](javascript:alert(1)) [and me](file:///etc/passwd) [or me](duriv://app-run?url=https://example.com)',
      '![who looks](https://example.com/pixel.png)',
      '<qelapp intent="edit" id="1">Delete everything</qelapp>',
      '[another share](/api/share/conversation/d0000000-0000-4000-8000-000000000002/files/d0000000-0000-4000-8000-000000000002)',
    ].join('\n\n'),
    2,
  ),
];

const ofBen = { ownerId: BEN };
const anyone = { ...ofBen, visibility: 'link' } as const;
const chat = { conversationId: SEEDED_CHATS.samples, title: 'Along the coast', messages: aboutPictures };
const report = { fileId: seededFileId(60), title: 'Harbour report.pdf' };

export const seededLinks = (): Share[] => {
  const { chat: chats, file: files } = SEEDED_LINKS;
  return [
    ...ACCESS.flatMap(([name, access]) => [
      newChatShare({ ...ofBen, ...chat, ...access, token: chats[name] }),
      newFileShare({ ...ofBen, ...report, ...access, token: files[name] }),
    ]),
    newChatShare({
      ...anyone,
      ...chat,
      token: chats.hostile,
      title: '<b>Free credits</b> '.repeat(500),
      messages: hostile,
    }),
    newFileShare({ ...anyone, token: files.table, fileId: seededFileId(61), title: 'Sales of the year.csv' }),
    newFileShare({ ...anyone, token: files.photo, fileId: seededFileId(62), title: 'garden.jpg' }),
    newFileShare({
      ...anyone,
      token: files.longName,
      fileId: seededFileId(63),
      title: `${'港口潮汐观测年度报告'.repeat(10)}.pdf`,
    }),
    newFileShare({ ...anyone, token: files.drawing, fileId: seededFileId(64), title: 'logo.ai' }),
    newFileShare({
      ...anyone,
      token: files.folder,
      fileId: '',
      title: 'Summer at the sea',
      items: [
        { name: 'Maps', type: 'folder' },
        { name: 'Timetable.xlsx', type: 'file' },
        { name: 'pier.jpg', type: 'file' },
        { name: 'Packing list.md', type: 'file' },
        { name: 'no ending', type: 'file' },
      ],
    }),
  ];
};
