import { Stack } from 'expo-router';
import { fireEvent, renderRouter, screen } from 'expo-router/testing-library';
import { ErrorBoundary } from './CrashScreen';

test('a page that fails gives way to the crash screen, and comes back by a retry', () => {
  const complaints = jest.spyOn(console, 'error').mockImplementation(() => {});
  let broken = true;
  const Page = () => {
    if (broken) throw new Error('Broken');
    return <Stack.Screen options={{ title: 'Mended' }} />;
  };
  renderRouter({ _layout: { default: Stack, ErrorBoundary }, index: Page });
  screen.getByText('Something went wrong');

  fireEvent.press(screen.getByText('Retry'));
  screen.getByText('Something went wrong');
  broken = false;
  fireEvent.press(screen.getByText('Retry'));
  expect(screen.queryByText('Something went wrong')).toBeNull();
  complaints.mockRestore();
});
