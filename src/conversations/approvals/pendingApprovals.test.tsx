import { act, renderHook } from '@testing-library/react-native';
import type { EventOf } from '@/conversations/reply/streamEvents';
import {
  dismissLocalToolConfirm,
  receiveApprovalPrompts,
  receiveLocalToolEvent,
  resetLocalToolConfirms,
  useLocalToolConfirm,
} from './pendingApprovals';

const MINUTE_MS = 60_000;

const ask = (id: string, more: Partial<EventOf<'tool_confirm'>> = {}, chat = 'a') =>
  act(() => receiveLocalToolEvent(chat, { type: 'tool_confirm', id, call_id: `call-${id}`, ...more }));

beforeEach(() => jest.useFakeTimers());
afterEach(() => act(resetLocalToolConfirms));

const shown = () => {
  const { result } = renderHook(() => ['a', 'b'].map((chat) => useLocalToolConfirm(chat)?.id));
  return () => result.current;
};

test('approvals appear once and one after another, until their step or turn ends', () => {
  const ids = shown();
  ask('1');
  ask('2');
  ask('3', {}, 'b');
  ask('no call', { call_id: '' });
  expect(ids()).toEqual(['1', '3']);

  act(() => dismissLocalToolConfirm('1'));
  act(() => receiveApprovalPrompts('a', { approval_prompts: [{ id: '1', call_id: 'call-1' }] }));
  expect(ids()).toEqual(['2', '3']);

  act(() => receiveLocalToolEvent('a', { type: 'tool_end', id: 'call-2' }));
  act(() => receiveLocalToolEvent('a', { type: 'tool_end', id: 'call-4' }));
  ask('4');
  expect(ids()).toEqual([undefined, '3']);
  act(() => receiveLocalToolEvent('b', { type: 'error' }));
  expect(ids()).toEqual([undefined, undefined]);
});

test('an action may wait longer than other questions', () => {
  const ids = shown();
  ask('1', { kind: 'action' });
  ask('2', { kind: 'run' }, 'b');
  act(() => jest.advanceTimersByTime(5 * MINUTE_MS));
  expect(ids()).toEqual(['1', undefined]);
  act(() => jest.advanceTimersByTime(5 * MINUTE_MS));
  expect(ids()).toEqual([undefined, undefined]);
});
