import { TestEnvironment } from 'jest-environment-node';

type Step = (...given: unknown[]) => void;

/** Not every engine of phones has them. */
const MISSING_ON_PHONES = ['toReversed', 'toSorted', 'toSpliced', 'with'];

/**
 * Apps have timers that last as long as they do, and no test ends an app. They go on while tests run, but keep no
 * process alive after the last one, and disturb no other file that runs in it.
 */
export default class PhoneEnvironment extends TestEnvironment {
  private readonly running = setInterval(() => {}, 60_000);
  private isOver = false;

  constructor(...given: ConstructorParameters<typeof TestEnvironment>) {
    super(...given);
    for (const name of MISSING_ON_PHONES) Reflect.deleteProperty(this.global.Array.prototype, name);
    const { setTimeout, setInterval } = this.global;
    const whileRunning =
      (step: Step): Step =>
      (...values) => {
        if (!this.isOver) step(...values);
      };
    Object.assign(this.global, {
      setTimeout: (step: Step, ...of: [number?, ...unknown[]]) =>
        setTimeout(whileRunning(step), ...of).unref(),
      setInterval: (step: Step, ...of: [number?, ...unknown[]]) =>
        setInterval(whileRunning(step), ...of).unref(),
    });
  }

  override async teardown() {
    this.isOver = true;
    clearInterval(this.running);
    await super.teardown();
  }
}
