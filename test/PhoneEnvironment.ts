import { TestEnvironment } from 'jest-environment-node';
import { takeNewArrayParts } from './missingOnPhones';

type Step = (...given: unknown[]) => void;

/**
 * The app's timers last as long as the app, and no test ends it. This environment keeps them running during a
 * file's tests, but lets the process end after the last one and clears them before the next file.
 */
export default class PhoneEnvironment extends TestEnvironment {
  private readonly running = setInterval(() => {}, 60_000);
  private isOver = false;

  constructor(...given: ConstructorParameters<typeof TestEnvironment>) {
    super(...given);
    takeNewArrayParts(this.global);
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
