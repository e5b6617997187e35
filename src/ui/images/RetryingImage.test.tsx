import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Text } from '@/ui/text/Text';
import { connectPictures, signalImageRetry } from './pictureAccess';
import { RetryingImage } from './RetryingImage';

const noteFailure = jest.fn();
let token = 'first';

beforeEach(() => {
  jest.useFakeTimers();
  noteFailure.mockClear();
  connectPictures({ sourceOf: (uri) => ({ uri, headers: { token } }), noteFailure });
});
afterEach(() => jest.useRealTimers());

const picture = () => screen.queryByLabelText('Photo');
const fail = () => fireEvent(screen.getByLabelText('Photo'), 'error', { nativeEvent: { error: 'gone' } });
const wait = (ms: number) => act(() => jest.advanceTimersByTime(ms));

const show = (uri: string, retryDelaysMs?: number[]) => (
  <RetryingImage
    uri={uri}
    accessibilityLabel="Photo"
    retryDelaysMs={retryDelaysMs}
    fallback={<Text>A</Text>}
  />
);

test('a failed picture shows its fallback and loads again later, with the current token', () => {
  render(show('/photo'));
  fail();
  expect(picture()).toBeNull();
  expect(screen.getByText('A')).toBeTruthy();
  expect(noteFailure).toHaveBeenCalledTimes(1);

  token = 'second';
  act(signalImageRetry);
  expect(picture()?.props.source).toEqual([{ uri: '/photo', headers: { token: 'second' } }]);
  fail();
  expect(picture()).toBeNull();
  wait(2000);
  expect(picture()).not.toBeNull();
});

test('a retry signal during loading makes the first failure retry at once', () => {
  render(show('/photo'));
  act(signalImageRetry);
  fail();
  expect(picture()).not.toBeNull();
});

test('retries follow the delays, which start again for another picture', () => {
  render(show('/one', [8000, 20_000]));
  for (const delay of [8000, 20_000]) {
    fail();
    wait(delay - 1);
    expect(picture()).toBeNull();
    wait(1);
    expect(picture()).not.toBeNull();
  }
  fail();
  wait(60_000);
  expect(picture()).toBeNull();

  screen.rerender(show('/two', [8000, 20_000]));
  fail();
  wait(8000);
  expect(picture()).not.toBeNull();
});
