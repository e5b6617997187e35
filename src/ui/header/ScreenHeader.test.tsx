import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';
import { createStore } from '@/lib/store';
import { connectSidebar, type SidebarState } from '@/ui/layout/sidebar';
import { ThemeProvider } from '@/ui/theme/ThemeProvider';
import { DrawerButton } from './DrawerButton';
import { ScreenHeader } from './ScreenHeader';
import { ListPageSearchField } from './SearchField';

const mockRouter = { canGoBack: jest.fn(), back: jest.fn(), replace: jest.fn() };
jest.mock('expo-router', () => ({ useRouter: () => mockRouter, useFocusEffect: () => {} }));
beforeEach(() => jest.clearAllMocks());

test.each([
  ['goes back', true, 'back', []],
  ['leads to the start on the first screen', false, 'replace', ['/']],
] as const)('the back button %s', (_, canGoBack, action, values) => {
  mockRouter.canGoBack.mockReturnValue(canGoBack);
  render(<ScreenHeader title="Files" />, { wrapper: ThemeProvider });
  fireEvent.press(screen.getByRole('button', { name: 'Back' }));
  expect(mockRouter[action]).toHaveBeenCalledWith(...values);
});

test('the sidebar button is labelled with what a press does', () => {
  const state = createStore<SidebarState>('drawer');
  const press = jest.fn();
  connectSidebar({ state: state.get, subscribe: state.subscribe, press });
  render(<DrawerButton />, { wrapper: ThemeProvider });
  fireEvent.press(screen.getByRole('button', { name: 'Menu' }));
  expect(press).toHaveBeenCalledTimes(1);

  act(() => state.set('docked'));
  expect(screen.getByRole('button', { name: 'Hide sidebar' })).toBeTruthy();
  act(() => state.set('hidden'));
  expect(screen.getByRole('button', { name: 'Show sidebar' })).toBeTruthy();
});

function FilesPage() {
  const [text, setText] = useState('');
  const search = <ListPageSearchField value={text} onChangeText={setText} placeholder="Search files" />;
  return <ScreenHeader title="Files" search={search} />;
}

test('a search field in the header replaces the title and can be cleared', () => {
  render(<FilesPage />, { wrapper: ThemeProvider });
  expect(screen.queryByText('Files')).toBeNull();
  expect(screen.queryByRole('button', { name: 'Clear search' })).toBeNull();

  fireEvent.changeText(screen.getByLabelText('Search files'), 'plan');
  fireEvent.press(screen.getByRole('button', { name: 'Clear search' }));
  expect(screen.getByLabelText('Search files')).toHaveProp('value', '');
});
