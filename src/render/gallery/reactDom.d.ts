/** The one part of the browser's renderer that we call ourselves. */
declare module 'react-dom' {
  export function flushSync(draw: () => void): void;
}
