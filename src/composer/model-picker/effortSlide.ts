import { clamp } from '@/lib/clamp';
import { stopAt, takesTouch } from './effortStops';

export type EffortChoice<Effort> = {
  values: readonly Effort[];
  value: Effort;
  onPreview: (effort: Effort) => void;
  onCommit: (effort: Effort) => void;
};

type SlideView = {
  show: (index: number) => void;
  tick: () => void;
};

type Choice<Effort> = Pick<EffortChoice<Effort>, 'values' | 'value'>;

export const placeOf = <Effort>({ values, value }: Choice<Effort>) => Math.max(0, values.indexOf(value));

/** The thumb follows the finger from stop to stop. The effort is only chosen when the finger is lifted. */
export function createEffortSlide<Effort>(choice: () => EffortChoice<Effort>, { show, tick }: SlideView) {
  let previewed = placeOf(choice());
  let committed = previewed;
  let width = 0;
  let drag: { x: number; width: number } | null = null;

  const goTo = (index: number) => {
    const { values, onPreview } = choice();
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
    const { values, onCommit } = choice();
    const effort = values[index];
    if (index === committed || effort === undefined) return;
    committed = index;
    onCommit(effort);
  };
  const revert = () => {
    drag = null;
    goTo(committed);
  };
  const under = (dx: number) => (drag ? stopAt(drag.x + dx, choice().values.length, drag.width) : previewed);

  return {
    canTake: () => takesTouch(choice().values.length, width),
    press(x: number) {
      drag = { x, width };
      preview(under(0));
    },
    move: (dx: number) => preview(under(dx)),
    release(dx: number) {
      if (!drag) return;
      const index = under(dx);
      drag = null;
      preview(index);
      commit(index);
    },
    revert,
    step(by: 1 | -1) {
      drag = null;
      const index = clamp(committed + by, 0, choice().values.length - 1);
      preview(index);
      commit(index);
    },
    follow(changed: Choice<Effort>) {
      committed = placeOf(changed);
      revert();
    },
    resize(next: number) {
      if (next === width) return;
      revert();
      width = next;
    },
  };
}
