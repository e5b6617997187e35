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
const wait = () => act(() => jest.advanceTimersByTimeAsync(1000));

test.each([
  ['the server has received counts as sent', true, ''],
  ['the server has not received stays in the form', false, '100'],
])('after a lost answer, a gift that %s', async (_, arrives, leftText) => {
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
  await wait();
  expect(screen.getByText('@ben_01')).toBeTruthy();
  fireEvent.changeText(screen.getByLabelText('Amount'), '100');
  fireEvent.press(screen.getByRole('button', { name: 'Send gift' }));
  await wait();
  expect(screen.getByLabelText('Amount').props.value).toBe(leftText);
  queryClient.clear();
});
