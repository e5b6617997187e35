import { ScreenReaderText } from '@/ui/text/ScreenReaderText';

/** A heading lets screen readers jump from one message to the next. */
export const Speaker = ({ name }: { name: string }) => (
  <ScreenReaderText accessibilityRole="header" aria-level={2}>
    {name}
  </ScreenReaderText>
);
