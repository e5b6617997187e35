import { InApp } from '@test/InApp';
import { putFileBytes } from '@test/platform/files/fileSystem';
import { installer } from '@test/platform/system/apkInstaller';
import { setAppPhase } from '@test/platform/system/appState';
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { LanguageProvider } from '@/i18n/LanguageProvider';
import { downloadFile } from '@/platform/files/fileTransfer';
import type { FileDownload } from '@/platform/files/formTransfer';
import { RequiredUpdate } from './RequiredUpdate';

jest.mock('@/platform/system/apkInstaller', () => jest.requireActual('@test/platform/system/apkInstaller'));
jest.mock('@/platform/system/appState', () => jest.requireActual('@test/platform/system/appState'));
jest.mock('@/platform/files/fileSystem', () => jest.requireActual('@test/platform/files/fileSystem'));

jest.mock('@/platform/system/systemLinks', () => jest.requireActual('@test/platform/system/systemLinks'));
jest.mock('@/platform/files/fileTransfer', () => ({ downloadFile: jest.fn() }));

const downloads: FileDownload[] = [];
let finish = async () => {};
jest.mocked(downloadFile).mockImplementation(
  (download) =>
    new Promise((resolve) => {
      downloads.push(download);
      finish = async () => {
        await putFileBytes(download.toUri, new Uint8Array(2_000_000));
        resolve({ status: 200, headers: {} });
      };
    }),
);

const account = {
  userId: () => null,
  hasAccessToken: () => false,
  getPreferences: async () => ({}),
  updatePreferences: async () => null,
};
const Wrapper = ({ children }: { children: ReactNode }) => (
  <InApp>
    <LanguageProvider account={account}>{children}</LanguageProvider>
  </InApp>
);
const target = { version: '2.0', code: 121, url: 'http://localhost:4810/downloads/duriv-android.apk' };

test('a build is downloaded and the installer opens, again if the user returns without having installed it', async () => {
  render(<RequiredUpdate target={target} />, { wrapper: Wrapper });
  fireEvent.press(screen.getByRole('button', { name: 'Update now' }));
  await waitFor(() => expect(downloads).toHaveLength(1));
  act(() => downloads[0]?.onProgress?.(42, 100));
  screen.getByRole('progressbar', { name: 'Downloading… 42%' });

  await act(() => finish());
  await waitFor(() => expect(installer.opened).toHaveLength(1));
  act(() => {
    setAppPhase('background');
    setAppPhase('active');
  });
  screen.getByText(/^Didn't install\?/);
  fireEvent.press(screen.getByRole('button', { name: 'Install' }));
  await waitFor(() => expect(installer.opened).toHaveLength(2));
});

test('a phone without a store shows an error', async () => {
  render(<RequiredUpdate target={{ ...target, store: 'cnstore' }} />, { wrapper: Wrapper });
  fireEvent.press(screen.getByRole('button', { name: 'Update' }));
  await screen.findByText('Something went wrong', { includeHiddenElements: true });
});
