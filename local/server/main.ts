import { mkdirSync } from 'node:fs';
import { parseArgs } from 'node:util';
import { startServer } from './web.ts';

/**
 * The stand-in game server as a program. It says its address to whoever started it.
 * `--memory` forgets the players with the process, `--control` lets tests steer it.
 */
const { values } = parseArgs({ options: { memory: { type: 'boolean' }, control: { type: 'boolean' }, port: { type: 'string' } } });
const folder = '.cache/server';
mkdirSync(folder, { recursive: true });
const server = await startServer({
  port: Number(values.port ?? 0),
  file: values.memory ? undefined : `${folder}/players.db`,
  control: values.control ?? false,
});
process.send?.({ address: server.address });
for (const signal of ['SIGTERM', 'SIGINT'] as const) process.once(signal, () => void server.close().then(() => process.exit()));
