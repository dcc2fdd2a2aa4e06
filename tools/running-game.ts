/**
 * The game that tools take pictures of. A running `npm start` of this work tree serves at once what has changed, so they use
 * it by themselves; to bundle the client anew would take longer than the pictures.
 */
import { spawn } from 'node:child_process';
import { existsSync, mkdirSync, openSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { setTimeout as delay } from 'node:timers/promises';
import type { Browser, BrowserContext, ViewportSize } from 'playwright-core';
import { type Served, serveBundled } from './serve.ts';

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

async function findGame(): Promise<string | undefined> {
  for (const id of existsSync(notes) ? readdirSync(notes) : []) {
    const url = readFileSync(`${notes}/${id}`, 'utf8');
    const answers =
      isAlive(Number(id)) &&
      (await fetch(url).then(
        ({ ok }) => ok,
        () => false,
      ));
    if (answers) return url;
    rmSync(`${notes}/${id}`);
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
    if (game.exitCode !== null) throw new Error(`The game has not started:\n${readFileSync(log, 'utf8')}`);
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
  if (running) return { url: running, close: async () => {} };
  console.log('No game is running here, so the client is bundled first. `npm start` or `--stay` saves that next time.');
  return serveBundled();
}

/** A window of a new player. A file that changes meanwhile doesn't reload its pages. */
export async function openWindow(browser: Browser, viewport: ViewportSize): Promise<BrowserContext> {
  const window = await browser.newContext({ viewport });
  await window.routeWebSocket(/^ws:\/\/[^/]+\/\?token=/, () => {}); // the development server tells of changes there
  return window;
}
