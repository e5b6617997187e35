import { act, render, screen } from '@testing-library/react-native';
import { Appearance } from 'react-native';
import { secureStorage } from '@/platform/storage/secureStorage';
import { Text } from '@/ui/text/Text';
import { DarkThemeScope, LightThemeScope, type Theme, ThemeProvider, useTheme } from './ThemeProvider';
import { restoreThemeChoice, schemeFor } from './themeChoice';

jest.mock('@/platform/storage/secureStorage', () =>
  jest.requireActual('@test/platform/storage/secureStorage'),
);

test.each([
  ['system', 'light', 'light'],
  ['system', 'dark', 'dark'],
  ['system', 'unspecified', 'dark'],
  ['system', null, 'dark'],
  ['light', 'dark', 'light'],
  ['dark', 'light', 'dark'],
] as const)('preference %s on a device set to %s: %s', (preference, system, scheme) => {
  expect(schemeFor(preference, system)).toBe(scheme);
});

let theme: Theme;
function Screen() {
  theme = useTheme();
  return <Text style={{ fontSize: 14 }}>page</Text>;
}
const Scheme = ({ of }: { of: string }) => <Text>{`${of}: ${useTheme().scheme}`}</Text>;

test('the stored theme is restored unless a newer one was chosen, and a scope can have its own', async () => {
  await secureStorage.setItem('duriv.theme.pref', 'Dark');
  await secureStorage.setItem('duriv.font.pref', 'large');
  render(
    <ThemeProvider>
      <Screen />
      <LightThemeScope>
        <Scheme of="shared picture" />
      </LightThemeScope>
      <DarkThemeScope>
        <Scheme of="video" />
      </DarkThemeScope>
    </ThemeProvider>,
  );
  await act(restoreThemeChoice);
  expect(theme.preference).toBe('system');
  expect(screen.getByText('page')).toHaveStyle({ fontSize: 16 });

  const restoring = restoreThemeChoice();
  act(() => theme.setPreference('light'));
  act(() => theme.setPreference('dark'));
  await act(() => restoring);
  expect(theme.scheme).toBe('dark');
  expect(await secureStorage.getItem('duriv.theme.pref')).toBe('dark');
  expect(screen.getByText('shared picture: light')).toBeTruthy();
  expect(screen.getByText('video: dark')).toBeTruthy();
});

test("the system's own controls follow the chosen theme, or the system again", () => {
  const setOnPhone = jest.spyOn(Appearance, 'setColorScheme');
  render(
    <ThemeProvider>
      <Screen />
    </ThemeProvider>,
  );
  act(() => theme.setPreference('dark'));
  expect(setOnPhone).toHaveBeenLastCalledWith('dark');
  act(() => theme.setPreference('system'));
  expect(setOnPhone).toHaveBeenLastCalledWith('unspecified');
});
