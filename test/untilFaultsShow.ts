// What our own code throws where nobody suffers for it shows a moment later: the test is to be there still.
const { setTimeout } = globalThis;
afterEach(() => new Promise<void>((resolve) => setTimeout(resolve, 0)));
