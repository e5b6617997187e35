/** Prints a line for each test that ended, so that a slow run can be told from a stuck one. */
module.exports = class {
  onTestFileStart({ path }) {
    console.error(`begins ${path}`);
  }

  onTestCaseResult(_file, { status, fullName }) {
    console.error(`${status} ${fullName}`);
  }
};
