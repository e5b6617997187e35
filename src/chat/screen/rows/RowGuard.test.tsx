/*
 * Renders two guarded rows side by side, breaks the first one and checks what each of them shows.
 */
import { OnPhone } from '@test/OnPhone';
import { render, screen } from '@testing-library/react-native';
import { Text } from '@/ui/text/Text';
import { RowGuard } from './RowGuard';

const NOTICE = 'Message failed to render';

/**
 * Throws during render for a text that ends in "<", so "See <" breaks the row and "See you"
 * doesn't.
 */
function Reply({ text }: { text: string }) {
  if (text.endsWith('<')) throw new Error('half a tag');
  return <Text>{text}</Text>;
}

const transcript = (text: string, isSaved: boolean) => (
  <OnPhone>
    <RowGuard isSaved={isSaved}>
      <Reply text={text} />
    </RowGuard>
    <RowGuard isSaved>
      <Reply text="Another reply" />
    </RowGuard>
  </OnPhone>
);

test("a reply that can't be rendered doesn't affect the others, and is rendered again when it is saved", () => {
  // React logs errors that a boundary catches, which would clutter the output of a passing test.
  jest.spyOn(console, 'error').mockImplementation();
  const { rerender } = render(transcript('See <', false));
  expect(screen.getByText(NOTICE)).toBeTruthy();
  expect(screen.getByText('Another reply')).toBeTruthy();
  rerender(transcript('See you', true));
  expect(screen.getByText('See you')).toBeTruthy();
  // isSaved stays true from here on, so the notice has to survive a second render with the same
  // key.
  rerender(transcript('See <', true));
  rerender(transcript('See <', true));
  expect(screen.getByText(NOTICE)).toBeTruthy();
});
