import { HiddenText } from '@/ui/text/HiddenText';

/** A heading for screen readers, which can jump from one message to the next. */
export const Speaker = ({ name }: { name: string }) => (
  <HiddenText accessibilityRole="header" aria-level={2}>
    {name}
  </HiddenText>
);
