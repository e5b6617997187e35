/*
 * Renders `ChatMarkdown` inside `OnPhone` and checks what ends up in the tree: how often steps are
 * drawn, how many table rows are mounted, and how text around pictures is cut up. The test
 * renderer does no layout, so the table tests fire the `layout` and `scroll` events by hand, and
 * their order matters. Counts are compared with limits or with earlier counts, so they hold when
 * the exact number of rows changes.
 */
import { OnPhone } from '@test/OnPhone';
import { fireEvent, render, screen } from '@testing-library/react-native';
import { StyleSheet } from 'react-native';
import { MarkdownText } from '@/platform/pages/MarkdownText';
import { ChatMarkdown } from './ChatMarkdown';
import { StepSlotContext } from './StepSlot';
import { withStepSlots } from './stepSlots';

// The placeholder turns up three times: typed in the text, put in by `withStepSlots` for [4], and
// in what `draw` returns. Only the second may reach `draw`. `StepSlot` sets its context to null
// around a step, so the third finds nothing to call; otherwise each step would draw another
// without end.
test("a placeholder for a step in the text or in a step's own result draws no further step", () => {
  const placed = withStepSlots('', [0]).trim();
  const draw = jest.fn(() => <ChatMarkdown content={`Found: ${placed}`} />);
  render(
    <OnPhone>
      <StepSlotContext value={draw}>
        <ChatMarkdown content={withStepSlots(`Look ${placed} there`, [4])} />
      </StepSlotContext>
    </OnPhone>,
  );
  expect(draw).toHaveBeenCalledTimes(1);
});

// A header and 40 rows of 30 columns make 41 × 30 = 1230 cells. The limit of 600 equals 20 such
// rows, so the test fails if the whole table is mounted at once.
test('a table with many columns first renders fewer rows', () => {
  const row = '| a '.repeat(30);
  render(
    <OnPhone>
      <ChatMarkdown content={[row, '|---'.repeat(30), ...Array(40).fill(row)].join('\n')} />
    </OnPhone>,
  );
  expect(screen.UNSAFE_getAllByType(MarkdownText).length).toBeLessThan(600);
});

test('a table with thousands of rows renders further rows while it is scrolled', () => {
  const rows = Array.from({ length: 3000 }, (_, row) => `| ${row} | b |`).join('\n');
  render(
    <OnPhone>
      <ChatMarkdown content={`| A | B |\n|---|---|\n${rows}`} />
    </OnPhone>,
  );
  const drawn = () => screen.UNSAFE_getAllByProps({ role: 'row' }).length;
  const atFirst = drawn();
  expect(atFirst).toBeLessThan(200);

  // The scrolling element is found by its throttle value, so changing that value in the table
  // means changing it here.
  const [window] = screen.UNSAFE_getAllByProps({ scrollEventThrottle: 16 });
  if (!window) throw new Error('The table does not scroll');
  fireEvent(window, 'layout', { nativeEvent: { layout: { height: 1600 } } });
  expect(drawn()).toBeGreaterThan(atFirst);
  const scrollTo = (y: number) =>
    fireEvent.scroll(window, {
      nativeEvent: {
        contentOffset: { y },
        contentSize: { height: 9000 },
        layoutMeasurement: { height: 1600 },
      },
    });
  // Counted after the layout event, which has already added rows. Scrolling to 0 must add none,
  // while at 7000 the visible part ends at 7000 + 1600 = 8600 of 9000, close enough to the end for
  // more rows.
  const before = drawn();
  scrollTo(0);
  expect(drawn()).toBe(before);
  scrollTo(7000);
  expect(drawn()).toBeGreaterThan(before);
});

test('only the first table is laid out again once its width is known', () => {
  const tableOf = (key: string) => (
    <OnPhone>
      <ChatMarkdown key={key} content={'| a | b |\n|---|---|\n| c | d |'} />
    </OnPhone>
  );
  const cellWidth = () =>
    StyleSheet.flatten(screen.UNSAFE_getAllByProps({ role: 'cell' })[0]?.props.style).width;
  const { rerender } = render(tableOf('first'));
  const [table] = screen.UNSAFE_getAllByProps({ role: 'table' });
  const narrow = cellWidth();
  if (table) fireEvent(table, 'layout', { nativeEvent: { layout: { width: 400 } } });
  const wide = cellWidth();
  expect(wide).toBeGreaterThan(narrow);
  // A new key mounts a new table, which keeps no state of the first. No layout event is fired for
  // it, so the width it starts with must have been remembered outside the component.
  rerender(tableOf('second'));
  expect(cellWidth()).toBe(wide);
});

test('text beside a picture keeps its emphasis and link, and a link around only a picture names its host', () => {
  const picture = '![map](map.png)';
  render(
    <OnPhone>
      <ChatMarkdown
        content={`See **the ${picture} *new* harbour** or [${picture} our page](https://example.org/) [${picture}](https://example.com/a)`}
      />
    </OnPhone>,
  );
  // Character references such as `&#42;` are turned back into their characters, so that the
  // expected texts stay readable.
  const texts = screen
    .UNSAFE_getAllByType(MarkdownText)
    .map(({ props }) =>
      props.markdown.replace(/&#(\d+);/g, (_: string, code: number) => String.fromCharCode(code)),
    );
  // Bold that a picture interrupts is closed before it and opened again after it, because each
  // piece is parsed by itself. The last link has no words left once its picture is taken out, so
  // its host stands in for them.
  expect(texts).toEqual([
    'See ',
    '**the **',
    '** *new* harbour**',
    ' or ',
    '[ our page](<https://example.org/>) ',
    '[ (example.com)](<https://example.com/a>)',
  ]);
});
