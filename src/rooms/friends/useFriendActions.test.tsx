/*
 * Runs the hook once to ignore a request and once to remove a friend, and compares whose ids reach
 * `removeConversationMember`. The cached list holds one chat with Ben in it.
 */
import { InApp } from '@test/InApp';
import { act, renderHook } from '@testing-library/react-native';
import { api } from '@/api/api';
import { queryClient } from '@/cache/queryClient';
import { useFriendActions } from './useFriendActions';

jest.mock('expo-router', () => ({ useNavigation: () => ({ isFocused: () => true }) }));

test.each([
  ['ignore', []],
  ['remove', ['ben']],
] as const)('to %s somebody takes out of the own chats: %j', async (deed, expected) => {
  const thread = { id: 'c1', kind: 'chat', members: { count: 1, preview: [{ user_id: 'ben' }] } };
  queryClient.setQueryData(['threads'], { threads: [thread] });
  jest.spyOn(api, 'removeFriend').mockResolvedValue({ success: true });
  // Spying again on the same method gives back the existing spy with its earlier calls. The reset
  // clears them, so one case doesn't count those of another, and the answer has to be set anew
  // after it.
  const leave = jest.spyOn(api, 'removeConversationMember').mockReset().mockResolvedValue({});
  const { result } = renderHook(() => useFriendActions('anna'), { wrapper: InApp });
  await act(
    async () => void (await result.current.actOnFriend({ friendship_id: 'f1', user_id: 'ben' }, deed)),
  );
  expect(leave.mock.calls.map(([, who]) => who)).toEqual(expected);
});
