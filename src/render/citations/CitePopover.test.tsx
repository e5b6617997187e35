import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { OnPhone } from '@test/OnPhone';
import { fireEvent, render, screen } from '@testing-library/react-native';
import { BottomSheet } from '@/ui/sheets/BottomSheet';
import { CitePopover } from './CitePopover';
import type { ShownSources } from './citePages';

test('a source can be dragged away, unless it is scrolled', () => {
  const client = new QueryClient();
  const source = { url: 'https://reef.example', title: 'Young corals' };
  const pages = { pages: [{ source, ref: null, claim: '' }], start: 0 };
  const sheet = (shown: ShownSources | null) => (
    <OnPhone>
      <QueryClientProvider client={client}>
        <CitePopover shown={shown} onClose={() => {}} />
      </QueryClientProvider>
    </OnPhone>
  );
  const canDrag = () => screen.UNSAFE_getByType(BottomSheet).props.canDrag?.();

  const { rerender } = render(sheet(pages));
  fireEvent(screen.getByLabelText('Close'), 'layout', { nativeEvent: { layout: { width: 320 } } });
  expect(canDrag()).toBe(true);
  fireEvent.scroll(screen.getByText('Young corals'), { nativeEvent: { contentOffset: { y: 80 } } });
  expect(canDrag()).toBe(false);

  rerender(sheet(null));
  rerender(sheet(pages));
  expect(canDrag()).toBe(true);
});
