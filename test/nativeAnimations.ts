import { act } from '@testing-library/react-native';

type Animation = { toValue?: number; iterations?: number };
type End = (result: { finished: boolean; value: number }) => void;

/** Each animation is over at once; one that repeats for ever never is. */
function startAnimatingNode(_id: number, _node: number, { toValue = 0, iterations }: Animation, end: End) {
  if (iterations === -1) return;
  setTimeout(() => act(() => end({ finished: true, value: toValue })));
}

const known = {
  startAnimatingNode,
  getValue: (_node: number, tell: (value: number) => void) => tell(0),
};

/**
 * The part of a phone that runs animations. While it is there, the toolkit refuses whatever can't be animated on a
 * phone; without it, anything passes.
 */
export const nativeAnimations: object = new Proxy(known, {
  get: (_, name) => Reflect.get(known, name) ?? (() => {}),
});
