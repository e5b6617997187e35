import { useRef } from 'react';
import { isRecord } from '@/lib/isRecord';
import { parseJson } from '@/lib/parseJson';

/**
 * The page asks by itself: it has the ticket for the others of its app. One that has forbidden itself to ask leads on as
 * ever.
 */
const ASK = `(address) => {
  let isForbidden = false;
  document.addEventListener('securitypolicyviolation', ({ effectiveDirective }) => {
    if (effectiveDirective === 'connect-src') isForbidden = true;
  });
  const ask = (method) => {
    const request = new XMLHttpRequest();
    request.onloadend = () => {
      const isThere = isForbidden || (request.status > 0 && request.status < 400);
      // Not every server that has a page answers whether it does.
      if (!isThere && method === 'HEAD') ask('GET');
      else ReactNativeWebView.postMessage(JSON.stringify({ linkTo: address, isThere }));
    };
    request.open(method, address);
    request.send();
  };
  ask('HEAD');
}`;

/**
 * Phones leave a page before they know whether the next one comes, and with it all that was typed. So whoever follows a
 * link from one that they have touched stays there until somebody has answered.
 */
export function useLinkAhead(run: (script: string) => void, onNowhere: (() => void) | undefined) {
  const isTouched = useRef(false);
  const awaited = useRef<string>(null);
  return {
    noteTouch() {
      isTouched.current = true;
    },
    mayGo(address: string): boolean {
      if (!onNowhere || !isTouched.current) return true;
      awaited.current = address;
      run(`(${ASK})(${JSON.stringify(address)}); true;`);
      return false;
    },
    /** True for a message that was the answer. */
    hear(text: string): boolean {
      const address = awaited.current;
      const answer = address === null ? null : parseJson(text);
      if (!isRecord(answer) || answer.linkTo !== address) return false;
      awaited.current = null;
      if (answer.isThere === true) {
        isTouched.current = false;
        run(`location.href = ${JSON.stringify(address)}; true;`);
      } else onNowhere?.();
      return true;
    },
  };
}
