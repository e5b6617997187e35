import { zipSync } from 'fflate';
import { Refusal } from '../core/http';
import { chatExport } from '../testing/chatExport';
import { readExport } from './readExport';

const json = (value: unknown) => Buffer.from(JSON.stringify(value));

test('an export tells what was said last, in the order of its files', () => {
  const chats = readExport(chatExport({ Sails: ['Which sail?', 'The red one.'], Figs: ['When?'] }));
  expect(chats.map(({ title, messages }) => [title, messages.map(({ text }) => text)])).toEqual([
    ['Sails', ['Which sail?', 'The red one.']],
    ['Figs', ['When?']],
  ]);
});

test('times that no date can be are unknown', () => {
  const message = { author: { role: 'user' }, content: { parts: ['When?'] }, create_time: 1e15 };
  const chat = { create_time: 1e15, current_node: 'm', mapping: { m: { message } } };
  expect(readExport(json([chat]))).toMatchObject([{ at: null, messages: [{ at: null }] }]);
});

test.each([
  ['a picture', Buffer.of(0x89, 0x50, 0x4e, 0x47), 'invalid_export'],
  [
    'a picture that calls itself an archive',
    Buffer.from('PK\x03\x04 no archive at all'),
    'unsupported_export',
  ],
  ['another archive', zipSync({ 'a.txt': json('a') }), 'unsupported_export'],
  ['chats of another service', json([{ uuid: 'a', chat_messages: [] }]), 'unsupported_export'],
  ['no chats', json([]), 'empty_export'],
  [
    'a small archive with a huge file',
    zipSync({ 'conversations.json': new Uint8Array(70e6) }),
    'json_too_large',
  ],
])('%s is refused', (_, bytes, detail) => {
  expect(() => readExport(bytes)).toThrow(Refusal);
  try {
    readExport(bytes);
  } catch (refusal) {
    expect(refusal).toMatchObject({ detail });
  }
});
