import { afterAll, vi } from 'vitest';
import { LogManager } from '../src/runtime/log.ts';

afterAll(async () => {
  // A game that a test has left running may still complain, and the next file in this thread would take that for its own.
  LogManager.DEFAULT.addTarget('FATAL', 'FATAL', { write() {} });
  // An import that is under way while the next file mocks a module would have the runner mock it twice.
  await vi.dynamicImportSettled();
});
