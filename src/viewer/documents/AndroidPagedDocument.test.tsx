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
const document = (pages: PagedDocumentProps['pages']) => (
  <AndroidPagedDocument
    pages={pages}
    ratios={[0.7, 0.7, Number.NaN]}
    backgroundColor="#fff"
    borderColor="#eee"
    onPage={onPage}
    onFailure={onFailure}
  />
);
const page = (): WebViewProps => screen.getByTestId('page').props;
// On Android, the origin of a local page is "null".
const posts = (message: object) =>
  act(() => page().onMessage?.({ nativeEvent: { data: JSON.stringify(message), url: 'null' } } as never));
const sent = () => mockInject.mock.calls.splice(0).map(([script]) => /data: "(.*)" }/.exec(script)?.[1]);

test('pictures go into the page when it is there, each once, and again when it was loaded anew', async () => {
  const view = render(document([null, 'file:///b.png', null]), { wrapper: OnPhone });
  await act(async () => {});
  expect(sent()).toEqual([]);
  posts({ loaded: true });
  expect(sent()).toEqual(['[[1,\\"file:///b.png\\"]]']);
  view.rerender(document(['file:///a.png', 'file:///b.png', 'https://other.example/c.png']));
  expect(sent()).toEqual(['[[0,\\"file:///a.png\\"]]']);
  posts({ loaded: true });
  expect(sent()).toEqual(['[[0,\\"file:///a.png\\"],[1,\\"file:///b.png\\"]]']);

  posts({ page: 3 });
  posts({ page: 4 });
  posts({ page: 1.5 });
  // A page that was loaded again is at its top.
  expect(onPage.mock.calls).toEqual([[1], [1], [3]]);
  posts({ failed: true });
  expect(onFailure).toHaveBeenCalledTimes(1);

  const [uri, html] = jest.mocked(writeText).mock.lastCall ?? [];
  expect(html).toContain('padding-top:56.2500%');
  expect(page().source).toEqual({ uri });
  view.unmount();
  await act(async () => {});
  expect(removeFile).toHaveBeenCalledWith(uri);
});

test('every page that is written has a nonce of its own', async () => {
  for (const _ of [1, 2]) render(document([]), { wrapper: OnPhone });
  await act(async () => {});
  const nonces = jest.mocked(writeText).mock.calls.map(([, html]) => /'nonce-([^']+)'/.exec(html)?.[1]);
  expect(new Set(nonces).size).toBe(nonces.length);
});
