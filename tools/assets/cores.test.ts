import { execFile } from 'node:child_process';
import { promisify } from 'node:util';
import { expect, test } from 'vitest';

const script = `
  import { elsewhere, freeCores } from './tools/assets/cores.ts';
  const slow = new URL('data:text/javascript,export const stay = () => void process.on("SIGTERM", () => {})');
  await elsewhere(slow, 'stay', {});
  await freeCores();
  console.log('over');`;

test('a command ends well, although its processes take their time to end', async () => {
  const { stdout } = await promisify(execFile)(process.execPath, ['--import', 'tsx', '--input-type=module', '-e', script]);
  expect(stdout).toBe('over\n');
});
