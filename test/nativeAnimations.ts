import { act } from '@testing-library/react-native';

type Animation = { toValue?: number; iterations?: number };
type End = (result: { finished: boolean; value: number }) => void;

/** Each animation ends at once, except endless ones. */
function startAnimatingNode(_id: number, _node: number, { toValue = 0, iterations }: Animation, end: End) {
  if (iterations === -1) return;
  setTimeout(() => act(() => end({ finished: true, value: toValue })));
}

const known = {
  startAnimatingNode,
  getValue: (_node: number, tell: (value: number) => void) => tell(0),
};

/** The native driver of animations. With it, the toolkit refuses properties that phones can't animate natively. */
export const nativeAnimations: object = new Proxy(known, {
  get: (_, name) => Reflect.get(known, name) ?? (() => {}),
});
