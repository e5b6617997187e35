import { type ComponentType, useCallback, useLayoutEffect, useRef } from 'react';
import { StyleSheet, TextInput } from 'react-native';
import type { TextInputProps } from './Text';
import { useAreaRef } from './useAreaRef';

/**
 * A text area has a height of its own, and one that is too high says nothing of its content. To find out costs two
 * layouts of the page: too much for each key that only adds to the text.
 */
function fitHeight(area: HTMLTextAreaElement, onlyGrew: boolean) {
  if (!onlyGrew && area.scrollHeight <= area.clientHeight) area.style.height = '0';
  const border = area.offsetHeight - area.clientHeight;
  area.style.height = `${area.scrollHeight + border}px`;
}

/** For browsers that don't fit a field to its text by themselves. */
function FittedInput({ ref, onLayout, ...input }: TextInputProps) {
  const [area, setRef] = useAreaRef(ref);
  const fitted = useRef('');
  const refit = useCallback(
    (onlyGrew = false) => {
      if (!area.current) return;
      fitted.current = area.current.value;
      fitHeight(area.current, onlyGrew);
    },
    [area],
  );
  const { value = '' } = input;
  // Mostly another object each time that says the same.
  const look = JSON.stringify([input.placeholder, StyleSheet.flatten(input.style)]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: it decides about the height
  useLayoutEffect(refit, [refit, look]);
  useLayoutEffect(() => {
    if (value !== fitted.current) refit(fitted.current !== '' && value.startsWith(fitted.current));
  }, [refit, value]);
  return (
    <TextInput
      {...input}
      ref={setRef}
      onLayout={(event) => {
        // Another width breaks the lines in other places.
        refit();
        onLayout?.(event);
      }}
    />
  );
}

/** A field for several lines, as high as its text. */
export const AreaInput: ComponentType<TextInputProps> = CSS.supports('field-sizing', 'content')
  ? TextInput
  : FittedInput;
