import { beforeEach } from 'vitest';
import { createSeededRandom } from '../src/runtime/random.ts';
import { ownLuck } from './own-luck.ts';

/** Another number brings other luck: `SEED=7 npm test`. */
export const seed = Number(process.env['SEED'] ?? 1);

export const luckOf = (test: string): (() => number) => createSeededRandom(`${seed} ${test}`);

/**
 * Each test has luck of its own, the same in every run, whatever has run before it in this process: what falls by chance is the
 * same on every computer.
 */
beforeEach(({ task }) => {
  const usual = { next: luckOf(task.name) };
  Math.random = () => (ownLuck.getStore() ?? usual).next();
});
