/** The parts of the browser's renderer that we call ourselves. */
declare module 'react-dom' {
  import type { Key, ReactNode, ReactPortal } from 'react';

  export function flushSync(draw: () => void): void;
  export function createPortal(children: ReactNode, container: Element, key?: Key | null): ReactPortal;
}

declare module 'react-dom/client' {
  import type { ReactNode } from 'react';

  export function createRoot(container: Element): { render(page: ReactNode): void; unmount(): void };
}
