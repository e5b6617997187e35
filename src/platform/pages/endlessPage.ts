import { useEffect, useState } from 'react';

const KEY = 'duriv.pages.running';

let isFirst = true;

/**
 * In some browsers a page that never stops takes the whole window along. Who then loads that again isn't led straight back
 * into it: true for a page that was still running when the window began anew.
 */
export function useEndlessPage(name: string): boolean {
  const [wasEndless] = useState(() => isFirst && sessionStorage.getItem(KEY) === name);
  useEffect(() => {
    isFirst = false;
    const forget = () => sessionStorage.removeItem(KEY);
    // Whoever leaves a window is out of its sight first.
    const note = () => (document.hidden || wasEndless ? forget() : sessionStorage.setItem(KEY, name));
    note();
    document.addEventListener('visibilitychange', note);
    return () => {
      document.removeEventListener('visibilitychange', note);
      forget();
    };
  }, [name, wasEndless]);
  return wasEndless;
}
