import { QueryClientProvider, useQuery } from '@tanstack/react-query';
import { InApp } from '@test/InApp';
import { act, screen } from '@testing-library/react-native';
import { renderRouter } from 'expo-router/testing-library';
import { api } from '@/api/api';
import { ApiError } from '@/api/request/apiError';
import { queryClient } from '@/cache/queryClient';
import { computerStateQuery } from '../computerQueries';
import { ComputersFeedback } from './ComputersFeedback';

const Feedback = () => <ComputersFeedback query={useQuery(computerStateQuery('anna'))} />;
const Page = () => (
  <QueryClientProvider client={queryClient}>
    <InApp>
      <Feedback />
    </InApp>
  </QueryClientProvider>
);

afterEach(() => queryClient.clear());

test.each([
  ['there is no connection', 0, 'Could not load computers. Check your connection and try again.'],
  ['the server fails', 503, 'Failed to load'],
])('message when computers can’t be loaded because %s', async (_, status, message) => {
  jest.useFakeTimers();
  jest.spyOn(api, 'getComputer').mockRejectedValue(new ApiError(status, 'Failed'));
  renderRouter({ index: Page });
  await act(() => jest.advanceTimersByTimeAsync(4000));
  expect(screen.getByText(message)).toBeTruthy();
});
