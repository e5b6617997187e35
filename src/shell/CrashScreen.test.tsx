/*
 * Checks that a page which throws is replaced by the crash screen, and that retrying draws the
 * page again.
 */
import { Stack } from 'expo-router';
import { fireEvent, renderRouter, screen } from 'expo-router/testing-library';
import { ErrorBoundary } from './CrashScreen';

/**
 * Kept outside the component, so the test can repair the page between two retries.
 */
let broken = true;
function Page() {
  if (broken) throw new Error('Broken');
  return null;
}
const layout = { default: () => <Stack />, ErrorBoundary };

test('a page that throws shows the crash screen until a retry succeeds', () => {
  // React also logs errors that a boundary catches; this keeps them out of the test's output.
  const complaints = jest.spyOn(console, 'error').mockImplementation(() => {});
  renderRouter({ _layout: layout, index: Page });
  screen.getByText('Something went wrong');

  // The page still throws here, so the crash screen must come back.
  fireEvent.press(screen.getByText('Retry'));
  screen.getByText('Something went wrong');
  broken = false;
  fireEvent.press(screen.getByText('Retry'));
  expect(screen.queryByText('Something went wrong')).toBeNull();
  complaints.mockRestore();
});
