/*
 * Checks that two screens which freeze at different moments don't keep React rendering without
 * end. Each `Screen` freezes itself by a timer, and a `Profiler` around both counts the commits.
 */
import { Profiler, useEffect, useState } from 'react';
import { Freeze } from 'react-freeze';
import { create } from 'react-test-renderer';

const sleep = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

function Screen({ leavesAfter }: { leavesAfter: number }) {
  const [isLeft, setLeft] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setLeft(true), leavesAfter);
    return () => clearTimeout(timer);
  }, [leavesAfter]);
  return <Freeze freeze={isLeft}>{null}</Freeze>;
}

test("frozen screens don't render again and again", async () => {
  // As on phones, React decides when it renders.
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false });
  let drawings = 0;
  const count = () => {
    drawings += 1;
  };
  const options = { createNodeMock: () => null, unstable_isConcurrent: true };
  const app = create(
    <Profiler id="screens" onRender={count}>
      <Screen leavesAfter={50} />
      <Screen leavesAfter={100} />
    </Profiler>,
    options,
  );
  // React delays repeated attempts to render for a while.
  await sleep(1000);
  app.unmount();
  // The first render and the two freezes, at 50 and 100 ms, need a few commits. An endless loop
  // would pass 10 well within the second.
  expect(drawings).toBeLessThan(10);
});
