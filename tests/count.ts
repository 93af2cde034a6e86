import type { Reporter, TestModule } from 'vitest/node'

/** Ends the output with one line that counts the tests. */
export default class implements Reporter {
  onTestRunEnd(files: readonly TestModule[], errors: readonly unknown[]) {
    // An error outside the tests fails the run, too.
    const count = { passed: 0, failed: errors.length, skipped: 0, pending: 0 }
    for (const file of files) {
      count.failed += file.errors().length
      for (const test of file.children.allTests()) count[test.result().state]++
    }
    console.log(`${count.passed} passed, ${count.failed} failed, ${count.skipped} skipped`)
  }
}
