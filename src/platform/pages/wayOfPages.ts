type Place = {
  readonly address: string;
  /** What a form has sent there. */
  readonly sent?: string;
  /** Somebody has touched the page before it. One that leads on by itself would do so again. */
  readonly isStep?: boolean;
};

/** From the first page to the one that is shown, or is to be. */
export type Way = readonly Place[];

export const isStep = (place: Place) => place.isStep === true;

export const withoutLastStep = (way: Way): Way =>
  way.length > 1 ? way.slice(0, Math.max(1, way.findLastIndex(isStep))) : way;

/** `isShown`: the page that leads on is there, and no other one is awaited. */
export function wayTo(next: Place, way: Way, isShown: boolean): Way {
  const last = way.at(-1);
  if (next.sent !== undefined || last?.address !== next.address) return [...way, next];
  // On a slow line, people touch a link again. A page that leads to itself begins anew.
  return isShown ? [...way.slice(0, -1), { ...last }] : way;
}
