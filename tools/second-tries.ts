import { stripVTControlCharacters } from 'node:util';
import type { Reporter } from 'vitest/node';

export const secondTryMark = '↻';

/** Names the tests that passed only when they were tried again: a busy computer must refuse no change, but they deserve a look. */
export const secondTries: Reporter = {
  onTestCaseResult(test) {
    if (!test.diagnostic()?.flaky) return;
    const [error] = test.result().errors ?? [];
    // Of a list that should be empty, the message tells only how long it is. What was logged begins with where, and then says what.
    const [found = ''] = /^\+ +".*[^[{]$(\n\+.*)?/m.exec(stripVTControlCharacters(error?.diff ?? '')) ?? [];
    console.log(
      `${secondTryMark} ${test.module.relativeModuleId} > ${test.fullName}: ${error?.message.split('\n')[0]} ${found.replace('\n+', '')}`,
    );
  },
};
