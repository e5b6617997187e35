import { InApp } from '@test/InApp';
import { fireEvent, render, screen } from '@testing-library/react-native';
import { PageBar } from './PageBar';

test('a page can’t put a link under the finger that is about to tap', () => {
  jest.useFakeTimers();
  const open = jest.fn();
  const one = (text: string) => <PageBar text={text} onPress={() => open(text)} onClose={() => {}} />;
  const bar = (text: string, below?: string) => (
    <>
      {one(text)}
      {below && one(below)}
    </>
  );
  const tap = (text: string) => fireEvent.press(screen.getByText(text));
  render(bar('harbour.example'), { wrapper: InApp });
  tap('harbour.example');
  jest.advanceTimersByTime(600);
  screen.rerender(bar('elsewhere.example'));
  tap('elsewhere.example');
  expect(open).not.toHaveBeenCalled();
  jest.advanceTimersByTime(600);
  tap('elsewhere.example');
  expect(open).toHaveBeenCalledTimes(1);
  screen.rerender(bar('elsewhere.example', 'moves it up'));
  tap('elsewhere.example');
  expect(open).toHaveBeenCalledTimes(1);
  jest.useRealTimers();
});
