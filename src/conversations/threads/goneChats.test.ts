import { noteChatReadFailure, onChatGone } from './goneChats';

const ID = 'a0000000-0000-4000-8000-00000000000f';

test.each([
  ['deleted', `/conversations/${ID.toUpperCase()}`, 404, 'Conversation not found', [[ID]]],
  ['no longer shared', `/conversations/${ID}/messages?page=1`, 403, 'Access denied: left', [[ID]]],
  ['another 404', `/conversations/${ID}`, 404, 'Not found', []],
  ['another read of the chat', `/conversations/${ID}/streaming-status`, 404, 'Conversation not found', []],
])('a chat is gone: %s', (_, path, status, message, told) => {
  const listener = jest.fn();
  const stop = onChatGone(listener);
  noteChatReadFailure(path, status, message);
  stop();
  expect(listener.mock.calls).toEqual(told);
});
