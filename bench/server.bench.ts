import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { Game } from '../local/server/game.ts';
import { gatherStandIns } from '../local/server/gather.ts';
import { Store } from '../local/server/store.ts';
import { LevelledUp, Spun } from '../src/stand-in/events.ts';
import { makeRich } from '../src/stand-in/story.ts';
import { bestOf, type Figures, type Row, type Run, timed, times } from './row.ts';

/** A hundred players at once, each with so many spins, from the request that has been read to the text of its answer: reels, wallet, all features that listen, journal. */
async function spinners(spins: number, store = new Store()): Promise<() => Promise<unknown>> {
  const game = new Game(store, await gatherStandIns());
  const players = await Promise.all(
    Array.from({ length: 100 }, async (_, i) => {
      await game.answer('main_server_path/login', { cmd: 'SA_REGISTER', footprint: `${i}` });
      const { response } = JSON.parse(await game.answer('main_server_path/login', { footprint: `${i}` }));
      await game.answer('main_server_path/585/startGame', response);
      await game.change(i + 1, 'bench', makeRich);
      return { session_id: response.session_id, next: 'spin' };
    }),
  );
  let guid = 0;
  return () =>
    Promise.all(
      players.map(async (player) => {
        for (let spin = 0; spin < spins; spin++) {
          const answer = await game.answer(`main_server_path/585/${player.next}`, { bet: 1000, guid: guid++, ...player });
          player.next = /"next":"([^"]+)"/.exec(answer)![1]!;
        }
      }),
    );
}

async function spinningOnDisk(run: Run): Promise<number> {
  const folder = mkdtempSync(join(tmpdir(), 'players-'));
  const store = new Store(join(folder, 'players.db'));
  const time = await bestOf(run, await spinners(times(run, 200), store));
  store.close();
  rmSync(folder, { recursive: true });
  return time;
}

/** Nobody hears of the spins that are played meanwhile. */
async function unheard<R>(play: () => Promise<R>): Promise<R> {
  const restore = [Spun, LevelledUp].map(({ listeners }: { listeners: unknown[] }) => {
    const muted = listeners.splice(0);
    return () => listeners.push(...muted);
  });
  return play().finally(() => restore.forEach((hearAgain) => hearAgain()));
}

/** They take short turns, so that a busy computer slows both, and leaves some of them alone. */
async function spinning(run: Run): Promise<Figures> {
  const heard = await spinners(times(run, 20));
  const alone = await unheard(() => spinners(times(run, 20)));
  const best = { ours: Infinity, plain: Infinity };
  for (let turn = 0; turn < times(run, 60); turn++) {
    best.plain = Math.min(best.plain, await timed(() => unheard(alone)));
    best.ours = Math.min(best.ours, await timed(heard));
  }
  return { ours: 10 * best.ours, plain: 10 * best.plain };
}

async function starting(): Promise<void> {
  const server = spawn(process.execPath, ['--import', 'tsx', 'local/server/main.ts'], { stdio: ['ignore', 'inherit', 'inherit', 'ipc'] });
  await once(server, 'message');
  server.kill();
}

export default [
  {
    what: '20,000 spins that all features hear, beside none',
    measure: spinning,
  },
  { what: '20,000 spins in a file, beside the aim of 1 s', measure: async (run) => ({ ours: await spinningOnDisk(run), plain: 1000 }) },
  { what: 'The game server starts, beside the aim of 2 s', measure: async (run) => ({ ours: await bestOf(run, starting), plain: 2000 }) },
] satisfies Row[];
