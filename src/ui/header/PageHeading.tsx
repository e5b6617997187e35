import { useFocusEffect } from 'expo-router';
import { useCallback, useRef } from 'react';
import { focusText } from '@/platform/screen/focusText';
import { Text, type TextHandle, type TextProps } from '@/ui/text/Text';

/** Before this time, the previous page may still be in front. */
const TRANSITION_MS = 100;

/** Gets the focus of screen readers and the keyboard when its page opens. */
export function PageHeading(props: TextProps) {
  const heading = useRef<TextHandle>(null);
  useFocusEffect(
    useCallback(() => {
      const timer = setTimeout(() => heading.current && focusText(heading.current), TRANSITION_MS);
      return () => clearTimeout(timer);
    }, []),
  );
  return <Text ref={heading} accessibilityRole="header" aria-level={1} {...props} />;
}
