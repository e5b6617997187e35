import { useUnstableGlobalHref } from 'expo-router';
import { useEffect, useRef } from 'react';
import { rememberPageOfWindow } from './wantedPage';

/** Some changes of a phone's settings make its window anew, while the scripts go on: it begins with the page that was open. */
export function PageOfWindow() {
  const address = useUnstableGlobalHref();
  const last = useRef(address);
  last.current = address;
  useEffect(() => () => rememberPageOfWindow(last.current), []);
  return null;
}
