const { availableParallelism, totalmem } = require('node:os');

const GIGABYTE = 2 ** 30;

/** How many tests run at once: one for each available core, if there is memory for all. */
exports.workers = ({ gigabytesEach }) => {
  // Containers may have less memory than the machine; without a limit this is a huge number or undefined.
  const memory = Math.min(totalmem(), process.constrainedMemory() || Number.POSITIVE_INFINITY);
  return Math.max(1, Math.min(availableParallelism(), Math.floor(memory / GIGABYTE / gigabytesEach)));
};
