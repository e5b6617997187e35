import { setAppPhase } from '@test/platform/system/appState';
import { act, render, screen } from '@testing-library/react-native';
import { createRef } from 'react';
import type { WebViewProps } from 'react-native-webview';
import { LockedWebView, type LockedWebViewHandle } from './LockedWebView';

const mockInject = jest.fn();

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

jest.mock('@/platform/system/appState', () => jest.requireActual('@test/platform/system/appState'));

const page = (): WebViewProps => screen.getByTestId('page').props;
const event = (nativeEvent: object) => ({ nativeEvent }) as never;

const URL_OF_PAGE = 'https://api.example/check?lang=en';

test('a page has only the rights that it was given', () => {
  render(<LockedWebView url={URL_OF_PAGE} storageProfile="app" mayOpen={() => true} />);
  expect(page()).toMatchObject({
    profileName: 'app',
    domStorageEnabled: false,
    thirdPartyCookiesEnabled: false,
    allowFileAccess: false,
    geolocationEnabled: false,
    mediaCapturePermissionGrantType: 'deny',
    setSupportMultipleWindows: false,
    mediaPlaybackRequiresUserAction: true,
    allowsFullscreenVideo: false,
  });
  expect(page().onMessage).toBeUndefined();
});

test('an incognito page shares no cookies with other pages and leaves nothing in the cache', () => {
  render(<LockedWebView url={URL_OF_PAGE} incognito rights={{ storage: true }} mayOpen={() => true} />);
  expect(page()).toMatchObject({
    incognito: true,
    profileName: 'incognito',
    domStorageEnabled: true,
    cacheEnabled: false,
  });
});

test.each([
  ['file:///cache/page.html', true],
  [URL_OF_PAGE, false],
])('%s may show pictures of the device: %s', (url, expected) => {
  render(<LockedWebView url={url} rights={{ localPictures: true }} mayOpen={() => false} />);
  expect(page().allowFileAccess).toBe(expected);
});

test('a page whose address redirects to a refused one has failed, unless another page is already shown', () => {
  const onError = jest.fn();
  const mayOpen = jest.fn(() => false);
  render(<LockedWebView url={URL_OF_PAGE} mayOpen={mayOpen} onError={onError} />);
  const redirect = { url: 'https://other.example/', isTopFrame: true, isRedirect: true } as never;
  expect(page().onShouldStartLoadWithRequest?.(redirect)).toBe(false);
  page().onLoadStart?.(event({}));
  page().onShouldStartLoadWithRequest?.(redirect);
  expect(onError).toHaveBeenCalledTimes(1);
  expect(mayOpen).toHaveBeenLastCalledWith('https://other.example/', true, true);
});

test('a page that Android ended behind other apps is opened again on return, once for each absence', async () => {
  const onError = jest.fn();
  render(<LockedWebView url={URL_OF_PAGE} mayOpen={() => true} onError={onError} />);
  const outcomeOf = async (happens: () => void) => {
    const before = screen.getByTestId('page');
    await act(async () => happens());
    return [screen.getByTestId('page') === before ? 'stays' : 'opened again', onError.mock.calls.length];
  };
  const loseProcess = () => page().onRenderProcessGone?.(event({ didCrash: false }));
  expect(await outcomeOf(loseProcess)).toEqual(['stays', 1]);
  setAppPhase('background');
  setAppPhase('active');
  expect(await outcomeOf(loseProcess)).toEqual(['opened again', 1]);
  expect(await outcomeOf(loseProcess)).toEqual(['stays', 2]);
  setAppPhase('background');
  expect(await outcomeOf(loseProcess)).toEqual(['stays', 2]);
  expect(await outcomeOf(() => setAppPhase('active'))).toEqual(['opened again', 2]);
});

test('the URL of a framed page is escaped', () => {
  render(<LockedWebView url={'https://maps.example/?a=1&b="2"'} framed mayOpen={() => true} />);
  const source = page().source as { html: string };
  expect(source.html).toContain('src="https://maps.example/?a=1&amp;b=&quot;2&quot;"');
});

test("messages reach only the opened page, and arrive with the sender's origin", () => {
  const onMessage = jest.fn();
  const handle = createRef<LockedWebViewHandle>();
  render(<LockedWebView ref={handle} url={URL_OF_PAGE} mayOpen={() => true} onMessage={onMessage} />);

  page().onMessage?.(event({ data: 'hello', url: 'https://frame.example' }));
  expect(onMessage).toHaveBeenCalledWith('hello', 'https://frame.example');

  handle.current?.send(`it's "quoted"`);
  const script = mockInject.mock.lastCall[0];
  const receivedAt = (origin: string) => {
    const received: string[] = [];
    const window = { dispatchEvent: ({ data }: { data: string }) => received.push(data) };
    class PageEvent {
      data: string;
      constructor(_: string, { data }: { data: string }) {
        this.data = data;
      }
    }
    new Function('location', 'window', 'MessageEvent', script)({ origin }, window, PageEvent);
    return received;
  };
  expect(receivedAt('https://api.example')).toEqual([`it's "quoted"`]);
  expect(receivedAt('https://other.example')).toEqual([]);
});
