/** Says of each test that it ended: whoever waits for the whole can tell slow from stuck. */
module.exports = class {
  onTestFileStart({ path }) {
    console.error(`begins ${path}`);
  }

  onTestCaseResult(_file, { status, fullName }) {
    console.error(`${status} ${fullName}`);
  }
};
