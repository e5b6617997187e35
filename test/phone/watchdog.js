const { writeSync } = require('node:fs');
const { parentPort } = require('node:worker_threads');

/** Far more than the busiest machine needs between two steps. */
const LONGEST_STEP_MS = 30_000;

/** A script in an endless loop blocks jest, too. This thread then ends the whole process. */
let waiting;
parentPort.on('message', (test) => {
  clearTimeout(waiting);
  waiting = setTimeout(() => {
    writeSync(2, `\nThe scripts of the app hang, as they would on a phone: ${test}\n`);
    process.kill(process.pid, 'SIGKILL');
  }, LONGEST_STEP_MS);
});
