const { availableParallelism, totalmem } = require('node:os');

const GIGABYTE = 2 ** 30;

/** How many tests run at once: one on each core that this process may use, if there is memory for all of them. */
exports.workers = ({ gigabytesEach }) => {
  // Containers may have less than the machine; without a limit it is a huge number, or none.
  const memory = Math.min(totalmem(), process.constrainedMemory() || Number.POSITIVE_INFINITY);
  return Math.max(1, Math.min(availableParallelism(), Math.floor(memory / GIGABYTE / gigabytesEach)));
};
