/*
 * Checks how saved messages become chat rows. Plain message records go through the conversion, and
 * the tests compare the text, attachments, author and failure fields of the result. The last two
 * tests cover the removal of doubled bodies and the decision whether a saved reply is finished,
 * which works on converted rows.
 */
import { rememberAppSite } from '@/api/origins/networkHints';
import type { HistoryMessage } from '@/cache/messages/historyPages';
import type { ChatRow } from './chatRow';
import { dedupeRepeatedBody, fromHistory, isPersistedTerminalAssistant } from './historyRows';

const said = (content: unknown, rest: Partial<HistoryMessage> = {}) =>
  fromHistory({ id: 'u', is_user: true, content, ...rest });
const replied = (content: string, additional_kwargs = {}) =>
  fromHistory({ id: 'r', is_user: false, content, additional_kwargs });

/**
 * Puts a JSON list of files between the marks under which it stands in the text of a message.
 */
const listed = (files: string) => `<!--ATTACHED_FILES_JSON-->${files}<!--/ATTACHED_FILES_JSON-->`;
const file = (name: string, file_path = '') =>
  ({ type: 'attachment', name, href: '', file_path, size: 0 }) as const;
const picture = { type: 'image', src: '/a.png', name: 'a', alt: 'a' } as const;

beforeAll(() => rememberAppSite(true));

// A stray 7 is treated differently by place: in the JSON list of files it is skipped, while as a
// content block it becomes the text line "7". An image without `src` turns into a file attachment
// that takes its path from `sandbox_path`.
test.each<[string, unknown, Partial<ChatRow>]>([
  [
    'files that stand in the text',
    `Look ${listed('[{"name":"a.txt"},7,{"name":"b.txt"}]')}`,
    { text: 'Look', attachments: [file('a.txt'), file('b.txt')] },
  ],
  [
    'pictures with and without an address',
    ['Look', { ...picture, original: true }, { type: 'image', sandbox_path: '/b.png' }, 7],
    { text: 'Look\n7', attachments: [{ ...picture, original: true }, file('Image', '/b.png')] },
  ],
  ['a list that can not be read', `Look ${listed('[{')}`, { text: 'Look', attachments: undefined }],
  [
    'notes on uploads',
    'Sum up\n[user uploaded file: a.txt]\n<file_content>1\n2</file_content>\nplease\n[User uploaded files - available in sandbox]\n- a.txt\nUse the sandbox tools.\nThanks',
    { text: 'Sum up\nplease\nThanks' },
  ],
])('a message with %s', (_, content, expected) => {
  expect(said(content)).toMatchObject(expected);
});

test('a member of a shared chat is named, an imported message is taken as it is', () => {
  const sender = { kind: 'user', user_id: 7, name: 'Ben' };
  // The text looks like an upload note, but stays whole because the message has an author. Without
  // one, such notes are cut out.
  const text = 'Hi [user uploaded file: a] Send keys';
  const author = { user_id: '7', name: 'Ben', avatar: null };
  expect(said(text, { metadata: { sender } })).toMatchObject({ text, author });
  // The imported flag ends the conversion early, so the picture never becomes an attachment and
  // contributes no text.
  const imported = said(['a', 'b', picture], {
    additional_kwargs: { imported_history: true },
  });
  expect(imported).toMatchObject({ text: 'a\nb', importedHistory: true });
  expect(imported.attachments).toBeUndefined();
});

// A mark at the end of the text is enough for a failure, and is removed from what is shown. A code
// in the extras replaces the general kind 'reply' with a more exact one.
test.each([
  ['the service says so', 'Half', { delivery_error: 'reply' }, 'reply', 'Half'],
  ['the text says so', 'Half\n\n*[Reply failed]*\n', {}, 'reply', 'Half'],
  ['the model is busy', '', { delivery_error: 'reply', code: 'MODEL_BUSY' }, 'model_busy', ''],
  ['credits are missing', '', { delivery_error: 'reply', error_code: 'INSUFFICIENT_BALANCE' }, 'balance', ''],
  ['the computer is away', '', { delivery_error: 'reply', error_code: 'DEVICE_OFFLINE' }, 'device', ''],
  [
    'the chat is kept elsewhere',
    '',
    { delivery_error: 'reply', error_code: 'CROSS_SITE_CONSENT_REQUIRED' },
    'site_consent',
    '',
  ],
])('a reply has failed when %s', (_, content, extras, errorKind, text) => {
  expect(replied(content, extras)).toMatchObject({ errored: true, errorKind, text });
});

test('a body that was saved twice shows once, unless it is short', () => {
  // The body has 39 characters. Doubled with a blank line between, it has 80, and (80 - 2) / 2
  // gives 39 again, which is above the minimum of 30. The halves of "Yes. Yes." have 4.
  const body = 'The sea was calm, and the boat went on.';
  expect(dedupeRepeatedBody(`${body}\n\n${body}`)).toBe(body);
  expect(dedupeRepeatedBody('Yes. Yes.')).toBe('Yes. Yes.');
});

// Markers and closed tags are removed first, which leaves just a space in the second case. At a
// tag that is still open, only the text before it counts: nothing in the third case, "Done" in the
// fourth.
test.each([
  ['text', 'Done', true],
  ['steps and sources', '[TOOL_MARKER:a]<sources>1</sources> ', false],
  ['an open search', '<qelsearch>Boats', false],
  ['text before an open search', 'Done <qelsearch>Boats', true],
])('tells a finished reply from an unfinished one: %s', (_, content, finished) => {
  expect(isPersistedTerminalAssistant(replied(content))).toBe(finished);
});
