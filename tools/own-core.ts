import { spawnSync } from 'node:child_process';
import { availableParallelism } from 'node:os';

/**
 * A process that gives memory back interrupts all cores on which it has run, and browsers do that all the time. On virtual
 * machines this is dear, so each test file keeps to one core, with its browser and server, where there is one file for each core.
 */
const cores = availableParallelism();
const core = (Number(process.env['VITEST_POOL_ID']) - 1) % cores;
if (process.platform === 'linux' && cores >= 8 && Number(process.env['TEST_FILES']) >= cores)
  spawnSync('taskset', ['--all-tasks', '--cpu-list', '--pid', `${core}`, `${process.pid}`]);
