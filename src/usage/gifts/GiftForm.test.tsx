import { QueryClientProvider } from '@tanstack/react-query';
import { InApp } from '@test/InApp';
import { act, fireEvent, screen } from '@testing-library/react-native';
import { renderRouter } from 'expo-router/testing-library';
import { api } from '@/api/api';
import type { Gift } from '@/api/endpoints/account/gifts';
import { session } from '@/api/session/session';
import { queryClient } from '@/cache/queryClient';
import { GiftForm } from './GiftForm';

const Form = () => (
  <QueryClientProvider client={queryClient}>
    <InApp>
      <GiftForm room="room" credits={500} ownerId="anna" />
    </InApp>
  </QueryClientProvider>
);
const pass = () => act(() => jest.advanceTimersByTimeAsync(1000));

test.each([
  ['has arrived is sent', true, ''],
  ['has not arrived waits to be sent again', false, '100'],
])('a gift without an answer that %s', async (_, arrives, left) => {
  jest.useFakeTimers();
  const gifts: Gift[] = [];
  jest.spyOn(session, 'getUserId').mockReturnValue('anna');
  const ben = { user_id: 'b1', username: 'ben_01', name: 'Ben' };
  jest.spyOn(api, 'getRoomMessages').mockResolvedValue({ messages: [], members: { others: [ben] } });
  jest.spyOn(api, 'getGifts').mockImplementation(async () => ({ gifts: [...gifts] }));
  jest.spyOn(api, 'sendGift').mockImplementation(async ({ id }) => {
    if (arrives) gifts.push({ id });
    throw new Error('The answer was lost');
  });
  renderRouter({ index: Form });
  await pass();
  expect(screen.getByText('@ben_01')).toBeTruthy();
  fireEvent.changeText(screen.getByLabelText('Amount'), '100');
  fireEvent.press(screen.getByRole('button', { name: 'Send gift' }));
  await pass();
  expect(screen.getByLabelText('Amount').props.value).toBe(left);
  queryClient.clear();
});
