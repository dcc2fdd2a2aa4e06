import { mkdirSync } from 'node:fs';
import { dirname } from 'node:path';
import { parseArgs } from 'node:util';
import { startServer } from './web.ts';

/**
 * The stand-in game server as a program. It says its address to whoever started it.
 * Without `--file` it forgets the players with the process; `--control` lets tests steer it.
 * With `--onboarding` new players get the first-time tutorial.
 */
const { values } = parseArgs({
  options: { file: { type: 'string' }, control: { type: 'boolean' }, onboarding: { type: 'boolean' }, port: { type: 'string' } },
});
const { file, control = false, onboarding = false, port = '0' } = values;
if (file) mkdirSync(dirname(file), { recursive: true });
const server = await startServer({ port: Number(port), file, control, onboarding });
process.send?.({ address: server.address });
for (const signal of ['SIGTERM', 'SIGINT'] as const) process.once(signal, () => void server.close().then(() => process.exit()));
