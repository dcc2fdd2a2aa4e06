/**
 * The game that tools take pictures of. They use a running `npm start` of this work tree by themselves, since it takes a while
 * to start the game's server and to draw its assets. Only the client's scripts are bundled for them: that takes seconds, and
 * a page then opens in half the time.
 */
import { spawn } from 'node:child_process';
import { existsSync, mkdirSync, openSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { setTimeout as delay } from 'node:timers/promises';
import { bundleClient, openDoor, type Served, serveBundled } from './serve.ts';

/** A file for each running `npm start`, named after its process. It holds the address. */
const notes = '.cache/running';

export function noteGame(url: string): void {
  mkdirSync(notes, { recursive: true });
  writeFileSync(`${notes}/${process.pid}`, url);
}

function isAlive(id: number): boolean {
  try {
    return process.kill(id, 0);
  } catch {
    return false;
  }
}

/** Where the `npm start` of this work tree plays, if one runs. */
export async function findGame(): Promise<string | undefined> {
  for (const id of existsSync(notes) ? readdirSync(notes) : []) {
    const url = readFileSync(`${notes}/${id}`, 'utf8');
    const answers =
      isAlive(Number(id)) &&
      (await fetch(url, { signal: AbortSignal.timeout(10_000) }).then(
        ({ ok }) => ok,
        () => false,
      ));
    if (answers) return url;
    if (!isAlive(Number(id))) rmSync(`${notes}/${id}`, { force: true });
  }
  return undefined;
}

/** Starts a game that outlives this process. */
async function startToStay(): Promise<string> {
  mkdirSync(notes, { recursive: true });
  const log = '.cache/running.log';
  const output = openSync(log, 'w');
  const game = spawn(process.execPath, ['--import', 'tsx', 'tools/start.ts'], { detached: true, stdio: ['ignore', output, output] });
  game.unref();
  while (!existsSync(`${notes}/${game.pid}`)) {
    if (game.exitCode !== null || game.signalCode !== null) throw new Error(`The game has not started:\n${readFileSync(log, 'utf8')}`);
    await delay(100);
  }
  console.log(`The game stays for the next command. To end it: kill ${game.pid}`);
  return readFileSync(`${notes}/${game.pid}`, 'utf8');
}

/** Options of the tools that take pictures. */
export const gameOptions = { stay: { type: 'boolean' }, at: { type: 'string' } } as const;

/** The running game or the one `at` an address. If there is none, one that may `stay`, or one for this process only. */
export async function openGame({ stay, at }: { readonly stay?: boolean; readonly at?: string }): Promise<Pick<Served, 'url' | 'close'>> {
  const running = at ?? (await findGame()) ?? (stay ? await startToStay() : undefined);
  if (!running) {
    console.log('No game is running here, so one is started for these pictures. `npm start` or `--stay` saves that next time.');
    return serveBundled('index');
  }
  const bundle = await bundleClient('index');
  const door = await openDoor(bundle, running, running);
  return door;
}
