import { useUnstableGlobalHref } from 'expo-router';
import { useEffect, useRef } from 'react';
import { rememberPageOfWindow } from './wantedPage';

/**
 * Android recreates the window after some changes of settings, while the scripts keep running. The new window
 * opens the same page.
 */
export function PageOfWindow() {
  const address = useUnstableGlobalHref();
  const last = useRef(address);
  last.current = address;
  useEffect(() => () => rememberPageOfWindow(last.current), []);
  return null;
}
