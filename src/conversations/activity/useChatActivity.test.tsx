import { act, renderHook } from '@testing-library/react-native';
import { settleConversationActivity } from './replyEnds';
import { applyConversationStreamEvent } from './replyEvents';
import { startConversationActivity } from './replyStates';
import {
  useConversationActivity,
  useConversationActivityLifecycle,
  useStreamingConversationIds,
} from './useChatActivity';

test('arriving text redraws only the views that show it', () => {
  const draws = { text: 0, lifecycle: 0, list: 0 };
  const text = renderHook(() => {
    draws.text += 1;
    return useConversationActivity('c1')?.reply.text;
  });
  const lifecycle = renderHook(() => {
    draws.lifecycle += 1;
    return useConversationActivityLifecycle('c1')?.phase;
  });
  const list = renderHook(() => {
    draws.list += 1;
    return [...useStreamingConversationIds()];
  });

  act(() => {
    startConversationActivity('c1');
  });
  for (const content of ['a', 'b', 'c']) {
    act(() => {
      applyConversationStreamEvent('c1', { type: 'message', content });
    });
  }
  expect(draws).toEqual({ text: 5, lifecycle: 2, list: 2 });
  expect([text.result.current, lifecycle.result.current, list.result.current]).toEqual([
    'abc',
    'streaming',
    ['c1'],
  ]);

  act(() => {
    settleConversationActivity('c1');
  });
  expect([lifecycle.result.current, list.result.current]).toEqual(['idle', []]);
});
