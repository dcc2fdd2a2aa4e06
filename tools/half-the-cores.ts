import { spawnSync } from 'node:child_process';
import { availableParallelism } from 'node:os';

/**
 * A process that gives memory back interrupts all cores on which it has run, and browsers do that all the time. On virtual
 * machines this is dear, so each test file keeps to one half of the cores, with its browser and server.
 */
const cores = availableParallelism();
const half = Math.floor(cores / 2);
const isSecond = Number(process.env['VITEST_POOL_ID']) % 2 === 0;
if (process.platform === 'linux' && cores >= 8)
  spawnSync('taskset', ['--all-tasks', '--cpu-list', '--pid', isSecond ? `${half}-${cores - 1}` : `0-${half - 1}`, `${process.pid}`]);
