import { test, usual } from './browser-test.ts';

/** Files share their process, and the runner would leave what one of them overrides to all that follow. */
test.override(usual);
