import type { Page } from 'playwright-core';

/** Runs in the page. React reports every commit to the developer tools hook. */
function watchReact(props: readonly string[]) {
  type Fiber = {
    flags: number;
    child: Fiber | null;
    sibling: Fiber | null;
    alternate: Fiber | null;
    type: unknown;
    memoizedProps: unknown;
  };
  const PERFORMED_WORK = 1;
  const has = (value: unknown, path: string) =>
    path
      .split('.')
      .reduce((of: unknown, name) => (of instanceof Object ? Reflect.get(of, name) : null), value);
  let drawn = 0;
  const visit = (fiber: Fiber) => {
    const { alternate, memoizedProps, type, flags } = fiber;
    const isMeant = typeof type !== 'string' && props.every((path) => has(memoizedProps, path));
    if (isMeant && flags & PERFORMED_WORK) drawn += 1;
    // An unchanged child pointer means that React skipped this subtree.
    if (alternate && alternate.child === fiber.child) return;
    for (let child = fiber.child; child; child = child.sibling) visit(child);
  };
  Reflect.set(window, 'drawnViews', () => drawn);
  Reflect.set(window, '__REACT_DEVTOOLS_GLOBAL_HOOK__', {
    supportsFiber: true,
    inject: () => 1,
    onCommitFiberRoot: (_: number, root: { current: Fiber }) => visit(root.current),
    onCommitFiberUnmount() {},
    onPostCommitFiberRoot() {},
  });
}

/**
 * Counts, from the page's next start on, the views drawn by React that have all of these props. "row.id"
 * stands for the property id of the prop row.
 */
export async function countDrawnViews(
  page: Page,
  ...props: readonly string[]
): Promise<() => Promise<number>> {
  // esbuild wraps functions in a helper `__name` that doesn't exist in the page.
  await page.addInitScript('globalThis.__name = (named) => named');
  await page.addInitScript(watchReact, props);
  return () => page.evaluate(() => Number(Reflect.get(window, 'drawnViews')()));
}
