import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { OnPhone } from '@test/OnPhone';
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import type { ReactElement } from 'react';
import { api } from '@/api/api';
import { ApiError } from '@/api/request/apiError';
import { cacheRemoteMedia } from '@/cache/media/mediaCache';
import { saveFileAs, shareFileAs } from '@/platform/files/shareFile';
import { saveToPhotos } from '@/platform/pictures/photoAlbum';
import type { BuildBody } from '@/render/markup/cardTags';
import { ToastProvider } from '@/ui/toast/ToastProvider';
import { AppBuild } from './builds/AppBuild';
import { jobFromMessage } from './builds/buildJob';
import { FileBuild } from './builds/FileBuild';
import { DeckCard } from './deck/DeckCard';
import type { DeckBody } from './deck/deckRecords';

jest.mock('expo-router', () => ({ router: { push: jest.fn() } }));
jest.mock('@/cache/media/mediaCache', () => ({
  ...jest.requireActual('@/cache/media/mediaCache'),
  cacheRemoteMedia: jest.fn(async () => 'file:///cache/1.bin'),
}));
jest.mock('@/platform/files/shareFile', () => ({
  shareFileAs: jest.fn(),
  saveFileAs: jest.fn(async () => true),
}));
jest.mock('@/platform/pictures/photoAlbum', () => ({
  photosAllowed: async () => true,
  saveToPhotos: jest.fn(),
}));
jest.mock('@/files/saving/albumPlan', () => ({ readAlbumPlan: async () => null }));
jest.mock('@/files/video/videoFacts', () => ({ useVideoFacts: () => ({ gone: false, meta: null }) }));

const client = new QueryClient({
  defaultOptions: { queries: { retry: false, gcTime: Number.POSITIVE_INFINITY } },
});
const show = (card: ReactElement) =>
  render(
    <OnPhone>
      <QueryClientProvider client={client}>
        <ToastProvider>{card}</ToastProvider>
      </QueryClientProvider>
    </OnPhone>,
  );
const press = (name: string) => act(async () => void fireEvent.press(screen.getByLabelText(name)));

const deck = (template: string): DeckBody => ({
  slides: [`${template}.jpg`],
  pptx: `${template}.pptx`,
  template,
});

test('a deck is shared with the template that the user has chosen', async () => {
  jest.spyOn(api, 'presentationTemplates').mockResolvedValue([{ key: 'minimal' }, { key: 'noir' }]);
  jest.spyOn(api, 'presentationRethemeGet').mockResolvedValue(null);
  const apply = jest.spyOn(api, 'presentationRetheme').mockResolvedValue(deck('noir'));
  show(<DeckCard data={{ ...deck('minimal'), title: 'Boats.PPTX', spec: 's' }} conversationId="c" />);

  fireEvent.press(await screen.findByText('Minimal'));
  expect(apply).not.toHaveBeenCalled();
  await act(async () => void fireEvent.press(screen.getByText('Noir')));
  expect(apply).toHaveBeenCalledWith('c', 's', 'noir');
  await press('Share');
  expect(jest.mocked(cacheRemoteMedia).mock.lastCall?.[0]).toContain('path=noir.pptx');
  expect(shareFileAs).toHaveBeenCalledWith(
    'file:///cache/1.bin',
    'Boats.PPTX',
    expect.stringContaining('presentation'),
    expect.any(Function),
  );
});

test('a file that was removed from the cache is downloaded again', async () => {
  show(<DeckCard data={deck('minimal')} conversationId="c" />);
  await press('Share');
  jest.mocked(cacheRemoteMedia).mockResolvedValueOnce('file:///cache/2.bin');
  await press('Share');
  expect(jest.mocked(shareFileAs).mock.lastCall?.[0]).toBe('file:///cache/2.bin');
});

test("a late answer doesn't replace the newly chosen template", async () => {
  let answer = (_: DeckBody | null) => {};
  jest.spyOn(api, 'presentationTemplates').mockResolvedValue([{ key: 'minimal' }, { key: 'noir' }]);
  const stored = jest.spyOn(api, 'presentationRethemeGet').mockResolvedValue(null);
  jest.spyOn(api, 'presentationRetheme').mockImplementation(async () => {
    stored.mockReturnValueOnce(
      new Promise((resolve) => {
        answer = resolve;
      }),
    );
    void client.refetchQueries({ queryKey: ['deck'] });
    return deck('noir');
  });
  show(<DeckCard data={{ ...deck('minimal'), spec: 's3' }} conversationId="c" />);
  const noir = await screen.findByRole('radio', { name: /Noir/ });
  await act(async () => void fireEvent.press(noir));
  await act(async () => answer(deck('minimal')));
  expect(noir).toBeChecked();
});

const building = { jobId: 'j', status: 'running', title: 'Budget' };
const appBuild = (data: BuildBody) => (
  <AppBuild data={data} job={jobFromMessage(data)} isLink={false} messageId="m" />
);

test.each([
  ['a new look', () => <DeckCard data={{ ...deck('minimal'), spec: 's2' }} conversationId="c" />, /^Noir/],
  ['stopping', () => appBuild(building), /^Stop/],
  ['opening', () => appBuild({ ...building, status: 'done', appId: '5' }), /^Budget/],
])('a failure is reported: %s', async (_, card, button) => {
  jest.spyOn(api, 'presentationTemplates').mockResolvedValue([{ key: 'minimal' }, { key: 'noir' }]);
  jest.spyOn(api, 'presentationRethemeGet').mockResolvedValue(null);
  for (const call of ['presentationRetheme', 'cancelAppBuild', 'getMyApp'] as const) {
    jest.spyOn(api, call).mockRejectedValue(new ApiError(409, 'Not tonight'));
  }
  show(card());
  await act(async () => void fireEvent.press(await screen.findByRole(/button|radio/, { name: button })));
  expect(await screen.findByText('Not tonight')).toBeTruthy();
});

test("a video that can't be saved to Photos is offered as a file", async () => {
  const file = { file: 'made/a.mov', name: 'Waves.mov', conversation_id: 'c' };
  const data = { jobId: 'j', resourceType: 'file', status: 'done', file };
  show(<FileBuild data={data} job={jobFromMessage(data)} isLink={false} messageId="m" />);
  jest.mocked(saveToPhotos).mockRejectedValue(new Error('No such format'));

  await press('Save to Photos');
  await screen.findByText("This video can't go into Photos");
  expect(saveFileAs).not.toHaveBeenCalled();
  await act(async () => void fireEvent.press(screen.getByText('Save to Files')));
  await waitFor(() => expect(saveFileAs).toHaveBeenCalled());
  expect(jest.mocked(saveFileAs).mock.lastCall?.slice(0, 3)).toEqual([
    'file:///cache/1.bin',
    'Waves.mov',
    'video/mp4',
  ]);
  await screen.findByText('Saved to Downloads');
});
