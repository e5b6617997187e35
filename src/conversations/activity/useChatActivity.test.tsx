import { act, renderHook } from '@testing-library/react-native';
import { settleConversationActivity } from './replyEnds';
import { applyConversationStreamEvent } from './replyEvents';
import { startConversationActivity } from './replyStates';
import { useConversationActivityLifecycle, useStreamingConversationIds } from './useChatActivity';

test("streamed text doesn't redraw views that only show the phase", () => {
  const draws = { lifecycle: 0, list: 0 };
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
  expect(draws).toEqual({ lifecycle: 2, list: 2 });
  expect([lifecycle.result.current, list.result.current]).toEqual(['streaming', ['c1']]);

  act(() => {
    settleConversationActivity('c1');
  });
  expect([lifecycle.result.current, list.result.current]).toEqual(['idle', []]);
});
