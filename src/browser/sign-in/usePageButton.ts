import { useRef } from 'react';
import type { View } from 'react-native';
import { keyboard } from '@/platform/screen/keyboard';
import { isInSight } from '@/ui/layout/isInSight';

/**
 * Which button of the page is pressed stands below the fields. The Enter key sends nothing before that was in sight:
 * the keyboard leaves, and it can be read.
 */
export function usePageButton(submit: () => void) {
  const line = useRef<View>(null);
  const wasSeen = useRef(false);
  /** Also before a keyboard covers it. */
  const look = () => {
    if (!line.current || isInSight(line.current)) wasSeen.current = true;
  };
  const enter = () => {
    look();
    if (wasSeen.current) submit();
    else keyboard.dismiss();
  };
  return { line, look, enter };
}
