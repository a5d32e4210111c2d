/** Tells `npm test` how many of the test files are done. */
module.exports = class {
  onTestResult(_test, _result, { numTotalTestSuites, numPassedTestSuites, numFailedTestSuites }) {
    process.stderr.write(`[${numPassedTestSuites + numFailedTestSuites}/${numTotalTestSuites}]\n`);
  }
};
