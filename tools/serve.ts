import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { createServer } from 'vite';

export interface Served {
  /** Where the game can be played. */
  readonly url: string;
  /** Where tests steer the game server. */
  readonly server: string;
  close(): Promise<void>;
}

export interface Options {
  readonly port?: number;
  /** Players are forgotten with the process, and nothing restarts when a file changes. */
  readonly forTests?: boolean;
}

/** The whole game on this machine: the stand-in game server, and the client in front of it, at one address. */
export async function serve({ port = 0, forTests = false }: Options = {}): Promise<Served> {
  const [server, address] = await startServer(forTests);
  const vite = await createServer({
    server: { port, watch: forTests ? null : {}, hmr: !forTests, proxy: { '/server': { target: address, ws: true } } },
  });
  await vite.listen();
  const url = vite.resolvedUrls?.local[0];
  if (!url) throw new Error('The development server has no address on this machine.');
  return {
    url,
    server: address,
    async close() {
      server.kill();
      await vite.close();
    },
  };
}

async function startServer(forTests: boolean): Promise<[ChildProcess, string]> {
  const watch = forTests ? [] : ['--watch', '--watch-preserve-output'];
  const args = [...watch, '--import', 'tsx', 'local/server/main.ts', ...(forTests ? ['--memory'] : [])];
  const server = spawn(process.execPath, args, { stdio: ['ignore', 'inherit', 'inherit', 'ipc'] });
  process.on('exit', () => server.kill());
  const [message] = (await Promise.race([
    once(server, 'message'),
    once(server, 'exit').then(([code]) => {
      throw new Error(`The game server ended with code ${code} before it was ready.`);
    }),
  ])) as [{ readonly address: string }];
  return [server, message.address];
}
