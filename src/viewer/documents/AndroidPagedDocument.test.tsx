import { OnPhone } from '@test/OnPhone';
import { act, render, screen } from '@testing-library/react-native';
import type { WebViewProps } from 'react-native-webview';
import { removeFile, writeText } from '@/platform/files/fileSystem';
import { AndroidPagedDocument, type PagedDocumentProps } from './AndroidPagedDocument';

const mockInject = jest.fn();

jest.mock('@/platform/files/fileSystem', () => ({
  cacheFolder: 'file:///cache/',
  writeText: jest.fn(async () => {}),
  removeFile: jest.fn(async () => {}),
}));
let mockCount = 0;
jest.mock('@/platform/system/random', () => ({
  randomUuid: () => {
    mockCount += 1;
    return `uuid-${mockCount}`;
  },
}));
jest.mock('react-native-webview', () => {
  const { useImperativeHandle } = jest.requireActual('react');
  const { View } = jest.requireActual('react-native');
  return {
    WebView({ ref, ...props }: WebViewProps & { ref: React.Ref<unknown> }) {
      useImperativeHandle(ref, () => ({ injectJavaScript: mockInject }));
      return <View testID="page" {...props} />;
    },
  };
});

const onPage = jest.fn();
const onFailure = jest.fn();
const document = (pages: PagedDocumentProps['pages'], page = 1) => (
  <AndroidPagedDocument
    pages={pages}
    ratios={[0.7, 0.7, Number.NaN]}
    backgroundColor="#fff"
    borderColor="#eee"
    page={page}
    onPage={onPage}
    onFailure={onFailure}
  />
);
const page = (): WebViewProps => screen.getByTestId('page').props;
// On Android, the origin of a local page is "null".
const postFromPage = (message: object) =>
  act(() => page().onMessage?.({ nativeEvent: { data: JSON.stringify(message), url: 'null' } } as never));
const takeSentPictures = () =>
  mockInject.mock.calls.splice(0).map(([script]) => /data: "(.*)" }/.exec(script)?.[1]);

test('sends each picture once when the page has loaded, and all of them again after a reload', async () => {
  const view = render(document([null, 'file:///b.png', null]), { wrapper: OnPhone });
  await act(async () => {});
  expect(takeSentPictures()).toEqual([]);
  postFromPage({ loaded: true });
  expect(takeSentPictures()).toEqual(['[[1,\\"file:///b.png\\"]]']);
  view.rerender(document(['file:///a.png', 'file:///b.png', 'https://other.example/c.png']));
  expect(takeSentPictures()).toEqual(['[[0,\\"file:///a.png\\"]]']);
  postFromPage({ loaded: true });
  expect(takeSentPictures()).toEqual(['[[0,\\"file:///a.png\\"],[1,\\"file:///b.png\\"]]']);

  postFromPage({ page: 3 });
  postFromPage({ page: 4 });
  postFromPage({ page: 1.5 });
  expect(onPage.mock.calls).toEqual([[3]]);
  postFromPage({ failed: true });
  expect(onFailure).toHaveBeenCalledTimes(1);

  const [uri, html] = jest.mocked(writeText).mock.lastCall ?? [];
  expect(html).toContain('padding-top:56.2500%');
  expect(page().source).toEqual({ uri });
  view.unmount();
  await act(async () => {});
  expect(removeFile).toHaveBeenCalledWith(uri);
});

test('a document that loads again returns to the page that was being read', async () => {
  render(document([], 3), { wrapper: OnPhone });
  await act(async () => {});
  postFromPage({ loaded: true });
  const boxes = [1, 2, 3].map(() => ({ scrollIntoView: jest.fn() }));
  for (const [script] of mockInject.mock.calls) new Function('boxes', script)(boxes);
  expect(boxes.map(({ scrollIntoView }) => scrollIntoView.mock.calls.length)).toEqual([0, 0, 1]);
});

test('every document has its own nonce', async () => {
  for (const _ of [1, 2]) render(document([]), { wrapper: OnPhone });
  await act(async () => {});
  const nonces = jest.mocked(writeText).mock.calls.map(([, html]) => /'nonce-([^']+)'/.exec(html)?.[1]);
  expect(new Set(nonces).size).toBe(nonces.length);
});
