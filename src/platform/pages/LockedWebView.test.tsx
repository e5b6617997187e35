import { act, render, screen } from '@testing-library/react-native';
import { createRef } from 'react';
import type { WebViewProps } from 'react-native-webview';
import { LockedWebView, type LockedWebViewHandle } from './LockedWebView';
import { KEYS_ARE_FREE } from './lockedWebPage';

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

const page = (): WebViewProps => screen.getByTestId('page').props;
const event = (nativeEvent: object) => ({ nativeEvent, preventDefault: () => {} }) as never;

const URL_OF_PAGE = 'https://api.example/check?lang=en';

test('a page gets nothing that it was not given', () => {
  render(<LockedWebView url={URL_OF_PAGE} keptApartAs="app" mayOpen={() => true} onKeysWanted={() => {}} />);
  expect(page()).toMatchObject({
    allowingReadAccessToURL: 'app',
    textInteractionEnabled: false,
    javaScriptEnabled: false,
    domStorageEnabled: false,
    thirdPartyCookiesEnabled: false,
    allowFileAccess: false,
    geolocationEnabled: false,
    mediaCapturePermissionGrantType: 'deny',
    setSupportMultipleWindows: false,
    mediaPlaybackRequiresUserAction: true,
  });
  expect(page().onMessage).toBeUndefined();
});

test('a page that got where it must not is taken away, though nobody is asked twice', () => {
  const mayOpen = jest.fn((url: string) => url.startsWith('https://api.example/'));
  const onError = jest.fn();
  render(<LockedWebView url={URL_OF_PAGE} mayOpen={mayOpen} onError={onError} />);
  const wantsTo = (url: string) => page().onShouldStartLoadWithRequest?.({ url } as never);
  const gets = (url: string) => act(() => page().onLoadStart?.(event({ url })));

  gets(URL_OF_PAGE);
  expect(wantsTo('https://api.example/next')).toBe(true);
  gets('https://api.example/next');
  expect(wantsTo('https://other.example/')).toBe(false);
  expect(onError).not.toHaveBeenCalled();

  mayOpen.mockClear();
  gets('https://other.example/');
  expect(mayOpen).not.toHaveBeenCalled();
  expect(onError).toHaveBeenCalledTimes(1);
  expect(screen.queryByTestId('page')).toBeNull();
});

test('what a busy app answered too late is asked again, and done once', () => {
  const mayOpen = jest.fn(() => false);
  render(<LockedWebView url={URL_OF_PAGE} mayOpen={mayOpen} />);
  const url = 'https://other.example/';
  const asks = (lockIdentifier?: number) =>
    page().onShouldStartLoadWithRequest?.({ url, lockIdentifier } as never);
  expect([asks(1), asks()]).toEqual([false, false]);
  expect(mayOpen).toHaveBeenCalledTimes(1);
  asks(2);
  expect(mayOpen).toHaveBeenCalledTimes(2);
});

test('each start of the page is told, and none of another one', () => {
  const onStart = jest.fn();
  render(<LockedWebView url={URL_OF_PAGE} mayOpen={() => false} onStart={onStart} />);
  for (const url of [URL_OF_PAGE, URL_OF_PAGE, 'https://other.example/']) {
    act(() => page().onLoadStart?.(event({ url })));
  }
  expect(onStart).toHaveBeenCalledTimes(2);
});

test('a page goes where the user wants for a moment after each touch', () => {
  jest.useFakeTimers();
  const mayOpen = jest.fn((_url: string, _isTopFrame: boolean, isTouched: boolean) => isTouched);
  render(<LockedWebView url={URL_OF_PAGE} mayOpen={mayOpen} />);
  const wants = () => page().onShouldStartLoadWithRequest?.({ url: 'https://other.example/' } as never);
  const before = wants();
  page().onTouchEnd?.(event({}));
  jest.advanceTimersByTime(900);
  const soon = wants();
  jest.advanceTimersByTime(100);
  expect([before, soon, wants()]).toEqual([false, true, false]);
  jest.useRealTimers();
});

test.each([
  ['to a page', { HEAD: 200 }, true],
  ['to nothing', { HEAD: 404, GET: 404 }, false],
  ['to a page of a server that knows only one question', { HEAD: 404, GET: 200 }, true],
  ['without a network', {}, false],
  ['from a page that has forbidden itself to ask', {}, true, 'connect-src'],
])(
  'a link %s leaves what was typed only when another page comes',
  (_, statuses: Readonly<Record<string, number>>, comes, forbidden = '') => {
    const onStepFailed = jest.fn();
    const given = { url: URL_OF_PAGE, mayOpen: () => true, onMessage: () => {}, onStepFailed };
    render(<LockedWebView {...given} fenced />);
    const url = 'https://api.example/next?name="x"';
    const asks = () => page().onShouldStartLoadWithRequest?.({ url, isTopFrame: true } as never);
    const place = { href: '' };
    class Request {
      status = 0;
      onloadend?: () => void;
      open(method: string, address: string) {
        expect(address).toBe(url);
        this.status = statuses[method] ?? 0;
      }
      send = () => this.onloadend?.();
    }
    const world = {
      location: place,
      XMLHttpRequest: Request,
      document: {
        addEventListener: (_type: string, hear: (event: object) => void) =>
          hear({ effectiveDirective: forbidden }),
      },
      ReactNativeWebView: {
        postMessage: (data: string) => page().onMessage?.(event({ data, url: URL_OF_PAGE })),
      },
    };
    mockInject.mockImplementation((script) =>
      new Function(...Object.keys(world), script)(...Object.values(world)),
    );
    expect(asks()).toBe(true);
    page().onTouchEnd?.(event({}));
    expect(asks()).toBe(false);
    mockInject.mockReset();
    expect(place.href).toBe(comes ? url : '');
    expect(asks()).toBe(comes);
    expect(onStepFailed).toHaveBeenCalledTimes(comes ? 0 : 1);
  },
);

test.each([
  ['given as text', { url: URL_OF_PAGE, html: '<p>Hi' }],
  ['in a frame', { url: 'https://maps.example/?a=1&b="2"', framed: true }],
])('a page %s stays where it is, whatever stands in it', (_, given) => {
  const mayOpen = jest.fn((_url: string, isTopFrame: boolean) => !isTopFrame);
  render(<LockedWebView {...given} mayOpen={mayOpen} />);
  const { source, onShouldStartLoadWithRequest } = page();
  const { html, baseUrl } = source as { html: string; baseUrl: string };
  const asks = (url: string, isTopFrame: boolean) =>
    onShouldStartLoadWithRequest?.({ url, isTopFrame } as never);
  expect(html).toContain(
    'html' in given ? given.html : 'src="https://maps.example/?a=1&amp;b=&quot;2&quot;"',
  );
  expect([
    asks(baseUrl, true),
    asks('https://other.example/', false),
    asks('https://other.example/', true),
  ]).toEqual([true, true, false]);
});

test.each([
  ['an address', { url: URL_OF_PAGE }, `${URL_OF_PAGE}#end`],
  ['an address, to one that its script has made up', { url: URL_OF_PAGE }, 'https://api.example/about'],
  ['text', { url: 'about:blank', html: '<p id="end">' }, 'about:blank#end'],
  [
    'text, as Android names it afterwards',
    { url: 'about:blank', html: '<p>' },
    'data:text/html;charset=utf-8;base64,',
  ],
])('a jump inside a page from %s is no departure', (_, given, place) => {
  const onError = jest.fn();
  render(<LockedWebView {...given} mayOpen={() => false} onError={onError} />);
  act(() => page().onLoadStart?.(event({ url: place })));
  expect(onError).not.toHaveBeenCalled();
  expect(screen.queryByTestId('page')).not.toBeNull();
});

test('texts go to the page that was opened, and come with the origin of who posted them', () => {
  const onMessage = jest.fn();
  const handle = createRef<LockedWebViewHandle>();
  render(<LockedWebView ref={handle} url={URL_OF_PAGE} mayOpen={() => true} onMessage={onMessage} />);

  page().onMessage?.(event({ data: 'hello', url: 'https://frame.example' }));
  expect(onMessage).toHaveBeenCalledWith('hello', 'https://frame.example', false);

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

test('the page inside hears that keys are free', () => {
  const handle = createRef<LockedWebViewHandle>();
  render(<LockedWebView ref={handle} url="about:blank" html="<p>" mayOpen={() => false} />);
  handle.current?.tellInside(KEYS_ARE_FREE);
  const postMessage = jest.fn();
  new Function('frames', mockInject.mock.lastCall[0])([{ postMessage }]);
  expect(postMessage).toHaveBeenCalledWith(KEYS_ARE_FREE, '*');
});

test.each([
  ['file:///cache/page.html', true],
  [URL_OF_PAGE, false],
])('%s may show pictures of the device: %s', (url, expected) => {
  render(<LockedWebView url={url} rights={{ localPictures: true }} mayOpen={() => false} />);
  expect(page().allowFileAccess).toBe(expected);
});

test.each([
  ['somebody’s', { covered: false }, 'x', 501, 1],
  ['somebody’s, in long sentences', { covered: false }, 'x'.repeat(1_500_000), 14, 1],
  ['somebody’s, which stores an album and more as it goes', { covered: false }, 'x'.repeat(6_000_000), 2, 0],
  ['ours', {}, 'x', 501, 0],
])('a page, %s, that talks much', (_, given, data, times, failures) => {
  const onError = jest.fn();
  render(
    <LockedWebView
      url={URL_OF_PAGE}
      {...given}
      mayOpen={() => true}
      onMessage={() => {}}
      onError={onError}
    />,
  );
  const { onMessage } = page();
  for (let said = 0; said < times; said += 1) act(() => onMessage?.(event({ data, url: URL_OF_PAGE })));
  expect(onError).toHaveBeenCalledTimes(failures);
  expect(screen.queryAllByTestId('page')).toHaveLength(1 - failures);
});
