import { afterAll } from 'vitest';
import { LogManager } from '../src/runtime/log.ts';

/** A game that a test has left running may still complain, and the next file in this thread would take that for its own. */
afterAll(() => void LogManager.DEFAULT.addTarget('FATAL', 'FATAL', { write() {} }));
