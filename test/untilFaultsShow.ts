// Errors that nobody awaits surface a moment later: the test must still be running to fail.
const { setTimeout } = globalThis;
afterEach(() => new Promise<void>((resolve) => setTimeout(resolve, 0)));
