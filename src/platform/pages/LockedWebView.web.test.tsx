import { render, waitFor } from '@testing-library/react-native';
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
])('a page whose server answers %d fails %d times', async (status, failures) => {
  const onError = jest.fn();
  const answer = Promise.resolve({ status, ok: status < 300, type: 'basic' });
  globalThis.fetch = jest.fn(() => answer) as never;
  Object.assign(window, { addEventListener: () => {}, removeEventListener: () => {} });
  render(<LockedWebView url="https://api.example/check" mayOpen={() => true} onError={onError} />);
  await waitFor(() => expect(globalThis.fetch).toHaveBeenCalled());
  await answer;
  expect(onError).toHaveBeenCalledTimes(failures);
});
