import { HiddenText } from '@/ui/text/HiddenText';

/** The author of a message as a heading for screen readers, which can jump from one to the next. */
export const Speaker = ({ name }: { name: string }) => (
  <HiddenText accessibilityRole="header" aria-level={2}>
    {name}
  </HiddenText>
);
