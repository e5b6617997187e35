import { useUnstableGlobalHref } from 'expo-router';
import { useEffect, useRef } from 'react';
import { rememberPageOfWindow } from './wantedPage';

/**
 * Android recreates the window after some changes of settings, while the scripts keep running. The new window
 * opens the same page.
 */
export function ReopenPageInNewWindow() {
  const address = useUnstableGlobalHref();
  const latestAddress = useRef(address);
  latestAddress.current = address;
  useEffect(() => () => rememberPageOfWindow(latestAddress.current), []);
  return null;
}
