import { fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { LockedWebView } from './LockedWebView.web';

const realFetch = globalThis.fetch;
afterEach(() => {
  globalThis.fetch = realFetch;
});

test.each([
  [200, 0],
  [405, 0],
  [404, 1],
  [503, 1],
])('a page whose server answers %d to the question whether it is there', async (status, failures) => {
  const onError = jest.fn();
  const answer = Promise.resolve({ status, ok: status < 300, type: 'basic' });
  globalThis.fetch = jest.fn(() => answer) as never;
  Object.assign(window, { addEventListener: () => {}, removeEventListener: () => {} });
  render(<LockedWebView url="https://api.example/check" mayOpen={() => true} onError={onError} />);
  await waitFor(() => expect(globalThis.fetch).toHaveBeenCalled());
  await answer;
  expect(onError).toHaveBeenCalledTimes(failures);
});

test('a page that the app speaks with and that leads elsewhere counts as failed', () => {
  const [onLoad, onError] = [jest.fn(), jest.fn()];
  globalThis.fetch = jest.fn(() => new Promise(() => {})) as never;
  Object.assign(window, { addEventListener: () => {}, removeEventListener: () => {} });
  const url = 'https://api.example/terminal';
  const page = { url, mayOpen: () => true, onMessage: () => {}, onLoad, onError };
  render(<LockedWebView {...page} rights={{ scripts: true }} />);
  const frame = screen.UNSAFE_getByProps({ src: url });
  fireEvent(frame, 'load');
  expect([onLoad.mock.calls.length, onError.mock.calls.length]).toEqual([1, 0]);
  fireEvent(frame, 'load');
  expect([onLoad.mock.calls.length, onError.mock.calls.length]).toEqual([1, 1]);
});
