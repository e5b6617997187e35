import { use, useEffect, useRef } from 'react';
import { readFrom } from '@/platform/screen/readFrom';
import { UnaskedContext } from '@/ui/controls/unread';
import { Text, type TextHandle, type TextProps } from '@/ui/text/Text';

/** Neither Android nor the browser takes a focus in a window that has only just come up. */
const WINDOW_READY_MS = 80;

type SheetHeadingProps = TextProps & {
  /** The modal is there to be read: who presses Space to read on doesn't mean its first button. */
  isBegin?: boolean;
};

/** The heading of a modal. When that comes unasked, the focus goes here and not to a button. */
export function SheetHeading({ isBegin = false, ...props }: SheetHeadingProps) {
  const heading = useRef<TextHandle>(null);
  const unasked = use(UnaskedContext);
  useEffect(() => {
    if (unasked === null && !isBegin) return;
    const timer = setTimeout(() => heading.current && readFrom(heading.current), WINDOW_READY_MS);
    return () => clearTimeout(timer);
  }, [unasked, isBegin]);
  return <Text ref={heading} accessibilityRole="header" {...props} />;
}
