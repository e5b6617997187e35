/*
 * Tests the recording card against a mocked API: ending a recording, a failed attempt to end it,
 * and a recording that is already over. The query cache and both mocks are shared by the tests, so
 * they are reset before each one.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { OnPhone } from '@test/OnPhone';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import type { ReactElement, ReactNode } from 'react';
import { api } from '@/api/api';
import { queryClient } from '@/cache/queryClient';
import { TeachRecordingCard } from './TeachRecordingCard';

const state = jest.spyOn(api, 'browserTeachState');
const stop = jest.spyOn(api, 'browserTeachStop');

const InApp = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queryClient}>
    <OnPhone>{children}</OnPhone>
  </QueryClientProvider>
);
const show = async (card: ReactElement) => {
  render(card, { wrapper: InApp });
  // Lets the mocked answers arrive and the card update before a test looks at it.
  await act(async () => {});
};
/**
 * Both presses happen within one `act`, before the button can be drawn as disabled.
 */
const pressTwice = (name: string) =>
  act(async () => {
    const button = screen.getByRole('button', { name });
    fireEvent.press(button);
    fireEvent.press(button);
  });

beforeEach(() => {
  // The tests reuse id "1", so a cached state would carry over.
  queryClient.clear();
  state.mockReset().mockResolvedValue({ teach: { id: '1', status: 'recording' } });
  stop.mockReset().mockResolvedValue({ id: '1', status: 'drafting' });
});

test('“Done” ends a recording once, and the card shows that at once', async () => {
  await show(<TeachRecordingCard recording={{ id: '1', status: 'recording' }} />);
  await pressTwice('Done');
  expect(stop.mock.calls).toEqual([['1', false]]);
  // The mocked poll still says "recording", so this text can come only from the answer to the
  // stop.
  expect(screen.getByText('Drafting skill')).toBeTruthy();
  expect(screen.queryByRole('button')).toBeNull();
});

test('the compact card disappears when the recording has ended, and stays if that failed', async () => {
  await show(<TeachRecordingCard compact recording={{ id: '1', status: 'recording' }} />);
  // Fails the first call only. The later press gets the "drafting" answer set in `beforeEach`.
  stop.mockRejectedValueOnce(new Error('Offline'));
  await pressTwice('Done');
  expect(screen.getByText('Something went wrong. Try again.')).toBeTruthy();
  await pressTwice('Done');
  expect(screen.toJSON()).toMatchObject({ children: null });
});

test('a finished recording isn’t polled', async () => {
  await show(<TeachRecordingCard recording={{ status: 'completed' }} />);
  expect(screen.getByText('Skill draft completed')).toBeTruthy();
  expect(state).not.toHaveBeenCalled();
});
