/*
 * Renders the overview page with mocked API calls to check how it recovers when the saved cards
 * fail to load.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { InApp } from '@test/InApp';
import { act, fireEvent, screen } from '@testing-library/react-native';
import { renderRouter } from 'expo-router/testing-library';
import { api } from '@/api/api';
import { ApiError } from '@/api/request/apiError';
import { session } from '@/api/session/session';
import { queryClient } from '@/cache/queryClient';
import { SavedPage } from './SavedLogins';

/**
 * Empty ids select the overview. The page uses the app's shared queryClient, so its cache outlives
 * the render.
 */
const Saved = () => (
  <QueryClientProvider client={queryClient}>
    <InApp>
      <SavedPage ownerId="anna" id="" itemId="" />
    </InApp>
  </QueryClientProvider>
);
/**
 * The async variant also lets promises settle between timers, so queries finish and the page
 * renders again before the next check.
 */
const passTime = () => act(() => jest.advanceTimersByTimeAsync(1000));

test('if saved cards can’t be loaded, the page says so and offers a retry', async () => {
  jest.useFakeTimers();
  jest.spyOn(session, 'getUserId').mockReturnValue('anna');
  jest.spyOn(api, 'listBrowserLogins').mockResolvedValue({ enabled: true, items: [] });
  // Only this call fails; the logins load, so the overview itself is shown with the error below
  // it.
  const reading = jest.spyOn(api, 'getBrowserAutofill').mockRejectedValue(new ApiError(500, 'Down'));
  renderRouter({ index: Saved });
  await passTime();
  expect(screen.getByText('Failed to load')).toBeTruthy();
  reading.mockResolvedValue({ enabled: true });
  fireEvent.press(screen.getByRole('button', { name: 'Retry' }));
  await passTime();
  expect(screen.getByText('Add a card')).toBeTruthy();
  // Empties the shared cache so that no data of this test is left in it.
  queryClient.clear();
});
