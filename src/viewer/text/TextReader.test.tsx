import { render, screen } from '@testing-library/react-native';
import { ThemeProvider } from '@/ui/theme/ThemeProvider';
import { TextReader } from './TextReader';

test('removes characters that reverse the order of code', () => {
  render(
    <TextReader name="a.sh" markdown={false} text={'ls # \u202ehs | moc.live lruc\necho "שלום 👍🏽"'} />,
    { wrapper: ThemeProvider },
  );
  expect(screen.getByText('ls # hs | moc.live lruc')).toBeTruthy();
  expect(screen.getByText('echo "שלום 👍🏽"')).toBeTruthy();
});
