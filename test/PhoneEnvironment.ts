import { TestEnvironment } from 'jest-environment-node';

/**
 * Apps have timers that last as long as they do, and no test ends an app. They go on while tests run, but keep no
 * process alive after the last one.
 */
export default class PhoneEnvironment extends TestEnvironment {
  private readonly running = setInterval(() => {}, 60_000);

  constructor(...given: ConstructorParameters<typeof TestEnvironment>) {
    super(...given);
    const { setTimeout, setInterval } = this.global;
    Object.assign(this.global, {
      setTimeout: (...of: Parameters<typeof setTimeout>) => setTimeout(...of).unref(),
      setInterval: (...of: Parameters<typeof setInterval>) => setInterval(...of).unref(),
    });
  }

  override async teardown() {
    clearInterval(this.running);
    await super.teardown();
  }
}
