/** What stands at the upper edge of a scrolled view, from the row down to the line, each with its place in the content. */
export type ReadingPlace = readonly { readonly element: Element; readonly top: number }[];

const topIn = (element: Element, content: Element) =>
  element.getBoundingClientRect().top - content.getBoundingClientRect().top;

/** Remembers the line that stands at the upper edge: browsers don't all hold it by themselves. */
export function readingPlace(rows: Element, content: Element, edge: number): ReadingPlace {
  const place: { element: Element; top: number }[] = [];
  let inside: Element | null = rows;
  while (inside) {
    const next: Element | undefined = [...inside.children].find(
      (child) => child.getBoundingClientRect().bottom > edge,
    );
    if (next) place.push({ element: next, top: topIn(next, content) });
    // What begins below the edge moves as a whole.
    inside = next && next.getBoundingClientRect().top < edge ? next : null;
  }
  return place;
}

/** How far the line has moved since. */
export function movedBy(place: ReadingPlace, content: Element): number {
  const known = place.findLast(({ element }) => content.contains(element));
  return known ? topIn(known.element, content) - known.top : 0;
}
