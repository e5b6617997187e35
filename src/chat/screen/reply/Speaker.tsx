import { HiddenText } from '@/ui/text/HiddenText';

/** Who speaks, where sight tells it: a heading, so that screen readers can go from message to message. */
export const Speaker = ({ name }: { name: string }) => (
  <HiddenText accessibilityRole="header" aria-level={2}>
    {name}
  </HiddenText>
);
