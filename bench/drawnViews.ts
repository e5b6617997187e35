import type { Page } from 'playwright-core';

/** Runs in the page: React tells its developer tools after every change what it has drawn. */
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
    // What hangs on the same child as before was left alone.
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
 * Counts the views that React draws on a page from its next start on: those that have something for each of these
 * props. "row.id" stands for the id of a row.
 */
export async function countDrawnViews(
  page: Page,
  ...props: readonly string[]
): Promise<() => Promise<number>> {
  // Our compiler names functions by a helper that the page doesn't have.
  await page.addInitScript('globalThis.__name = (named) => named');
  await page.addInitScript(watchReact, props);
  return () => page.evaluate(() => Number(Reflect.get(window, 'drawnViews')()));
}
