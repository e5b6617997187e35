import { type RefObject, useCallback, useEffect, useLayoutEffect, useRef } from 'react';

type FittedField = {
  area: RefObject<HTMLTextAreaElement | null>;
  value: string;
  /** What else decides about the height. */
  look: string;
  /** What the text needs. */
  onHeight?: (height: number) => void;
};

/** Such a browser fits the field to its text by itself, with the layout that each letter costs anyway. */
function useToldHeight({ area, onHeight }: FittedField) {
  const tell = useRef(onHeight);
  tell.current = onHeight;
  useEffect(() => {
    const field = area.current;
    if (!field) return;
    const observer = new ResizeObserver(() => tell.current?.(field.scrollHeight));
    observer.observe(field);
    return () => observer.disconnect();
  }, [area]);
  return () => {};
}

/**
 * A text area has a height of its own, and one that is too high says nothing of its content. To find out costs two
 * layouts of the page: too much for each key that only adds to the text.
 */
function fitHeight(area: HTMLTextAreaElement, onlyGrew: boolean): number {
  if (!onlyGrew && area.scrollHeight <= area.clientHeight) area.style.height = '0';
  const height = area.scrollHeight;
  area.style.height = `${height}px`;
  return height;
}

function useMeasuredHeight({ area, value, look, onHeight }: FittedField) {
  const tell = useRef(onHeight);
  tell.current = onHeight;
  const fitted = useRef('');
  const refit = useCallback(
    (onlyGrew = false) => {
      if (!area.current) return;
      fitted.current = area.current.value;
      tell.current?.(fitHeight(area.current, onlyGrew));
    },
    [area],
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: it decides about the height
  useLayoutEffect(refit, [refit, look]);
  useLayoutEffect(() => {
    if (value !== fitted.current) refit(fitted.current !== '' && value.startsWith(fitted.current));
  }, [refit, value]);
  return refit;
}

/** Keeps a browser's text area as high as its text. Gives what is to be called when its width has changed. */
export const useFittedHeight =
  typeof CSS !== 'undefined' && CSS.supports('field-sizing', 'content') ? useToldHeight : useMeasuredHeight;
