/** The parts of the browser's renderer that we call ourselves. */
declare module 'react-dom' {
  import type { Key, ReactNode, ReactPortal } from 'react';

  export function flushSync(draw: () => void): void;
  export function createPortal(children: ReactNode, container: Element, key?: Key | null): ReactPortal;
}
