import { OnPhone } from '@test/OnPhone';
import { act, render, screen } from '@testing-library/react-native';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { CardList } from './CardList';

const ROWS = Array.from({ length: 300 }, (_, index) => String(index));
const ROW = 50;
const GAP = 8;
/** The drawn part ends 11 times as far down: between two rows. */
const VIEWPORT = 701;

const shown = () => screen.getAllByText(/^\d+$/).map(({ props }) => Number(props.children));
const scroller = () => screen.UNSAFE_getByType(ScrollView);

/** Lays out the drawn rows as a phone does: a separator belongs to its row, the content's `gap` doesn't. */
async function layOut() {
  const { gap = 0 } = StyleSheet.flatten(scroller().props.contentContainerStyle);
  const step = ROW + GAP;
  act(() => {
    for (const cell of scroller().findAll(({ type, props }) => type === View && props.onFocusCapture)) {
      const [index] = cell.findAllByType(Text).map(({ props }) => Number(props.children));
      const layout = { x: 0, y: (index ?? 0) * step, width: 400, height: step - Number(gap) };
      cell.props.onLayout({ nativeEvent: { layout } });
    }
    scroller().props.onLayout({ nativeEvent: { layout: { x: 0, y: 0, width: 400, height: VIEWPORT } } });
    scroller().props.onContentSizeChange(400, ROWS.length * step);
  });
  await act(async () => jest.advanceTimersByTime(300));
}

test('a long list of cards renders only those near the visible area', async () => {
  jest.useFakeTimers();
  render(<CardList rows={ROWS} keyOf={(row) => row} renderRow={(row) => <Text>{row}</Text>} />, {
    wrapper: OnPhone,
  });
  for (let times = 0; times < 40; times += 1) await layOut();
  expect(shown().length).toBeLessThan(200);
});
