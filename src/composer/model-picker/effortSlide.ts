import { clamp } from '@/lib/clamp';
import { acceptsTouches, stopAt } from './effortStops';

export type EffortChoice<Effort> = {
  values: readonly Effort[];
  value: Effort;
  onPreview: (effort: Effort) => void;
  onCommit: (effort: Effort) => void;
};

type SliderView = {
  show: (index: number) => void;
  /** A short vibration. */
  tick: () => void;
};

type Choice<Effort> = Pick<EffortChoice<Effort>, 'values' | 'value'>;

export const indexOfEffort = <Effort>({ values, value }: Choice<Effort>) =>
  Math.max(0, values.indexOf(value));

/** The thumb follows the finger from stop to stop. The effort is only chosen when the finger is lifted. */
export function createEffortSlide<Effort>(getChoice: () => EffortChoice<Effort>, { show, tick }: SliderView) {
  // Both are indexes of stops.
  let previewed = indexOfEffort(getChoice());
  let committed = previewed;
  let width = 0;
  let drag: { x: number; width: number } | null = null;

  const goTo = (index: number) => {
    const { values, onPreview } = getChoice();
    const effort = values[index];
    if (index === previewed || effort === undefined) return false;
    previewed = index;
    show(index);
    onPreview(effort);
    return true;
  };
  const preview = (index: number) => {
    if (goTo(index)) tick();
  };
  const commit = (index: number) => {
    const { values, onCommit } = getChoice();
    const effort = values[index];
    if (index === committed || effort === undefined) return;
    committed = index;
    onCommit(effort);
  };
  const cancelDrag = () => {
    drag = null;
    goTo(committed);
  };
  const stopUnderFinger = (dx: number) =>
    drag ? stopAt(drag.x + dx, getChoice().values.length, drag.width) : previewed;

  return {
    /** False while the slider has no room or only one stop. */
    acceptsTouch: () => acceptsTouches(getChoice().values.length, width),
    press(x: number) {
      drag = { x, width };
      preview(stopUnderFinger(0));
    },
    move: (dx: number) => preview(stopUnderFinger(dx)),
    release(dx: number) {
      if (!drag) return;
      const index = stopUnderFinger(dx);
      drag = null;
      preview(index);
      commit(index);
    },
    cancelDrag,
    step(by: 1 | -1) {
      drag = null;
      const index = clamp(committed + by, 0, getChoice().values.length - 1);
      preview(index);
      commit(index);
    },
    /** For an effort that was chosen elsewhere. */
    setChoice(choice: Choice<Effort>) {
      committed = indexOfEffort(choice);
      cancelDrag();
    },
    resize(newWidth: number) {
      if (newWidth === width) return;
      cancelDrag();
      width = newWidth;
    },
  };
}
