import { act, renderHook } from '@testing-library/react-native';
import { config } from '@/config';
import { ThemeProvider } from '@/ui/theme/ThemeProvider';
import { useLinkBar } from './useLinkBar';

const ours = config.webOrigin.replace('http:', 'https:');

test.each([
  ['a site', 'https://tides.example/a', true],
  ['an old site', 'http://tides.example/a', true],
  ['a mail', 'mailto:ben@tides.example', true],
  ['a page of ours', `${ours}/support.html`, true],
  ['what a stranger keeps on our servers', `${ours}/%61pi/files/a.html`, false],
  ['the same without encryption', `${config.webOrigin.replace('https:', 'http:')}/api/files/a.html`, false],
])('a document offers %s: %s, %s', (_, address, isOffered) => {
  const { result } = renderHook(() => useLinkBar(), { wrapper: ThemeProvider });
  act(() => result.current.offer(address));
  expect(result.current.bar !== null).toBe(isOffered);
});
