import { QueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import { ApiError } from '@/api/request/apiError';
import type { ThreadItem } from '@/conversations/threads/threadRecords';
import { removeFromOwnChats } from './removeFromOwnChats';

test('somebody is taken out of all own chats that may hold them, also when one refuses', async () => {
  const ben = { user_id: 'ben' };
  const finn = { user_id: 'finn' };
  const threads: ThreadItem[] = [
    { id: 'refuses', kind: 'chat', members: { count: 1, preview: [ben] } },
    { id: 'with Ben', kind: 'chat', members: { count: 2, preview: [finn, ben] } },
    { id: 'of many', kind: 'chat', members: { count: 2, preview: [finn] } },
    { id: 'without him', kind: 'chat', members: { count: 1, preview: [finn] } },
    { id: 'of Finn', kind: 'chat', share_role: 'member', owner: finn, members: { count: 2, preview: [ben] } },
    { id: 'room', kind: 'room', members: { count: 2, preview: [ben] } },
    { id: 'alone', kind: 'chat' },
  ];
  const client = new QueryClient();
  client.setQueryData(['threads'], { threads });
  const remove = jest.spyOn(api, 'removeConversationMember').mockImplementation(async (id) => {
    if (id === 'refuses') throw new ApiError(500, 'No');
    return {};
  });
  await removeFromOwnChats(client, 'ben');
  expect(remove.mock.calls.map(([id, who]) => [id, who])).toEqual([
    ['refuses', 'ben'],
    ['with Ben', 'ben'],
    ['of many', 'ben'],
  ]);
});
