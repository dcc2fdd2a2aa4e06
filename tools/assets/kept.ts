import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, renameSync, rmSync, statSync, utimesSync } from 'node:fs';

const root = '.cache/kept';
const longest = 3 * 24 * 3_600_000; // ms without being used
const inWork = new Map<string, Promise<string>>();

export const hash = (...parts: readonly (string | Uint8Array)[]) => {
  const sum = createHash('sha256');
  for (const part of parts) sum.update(part).update('\0');
  return sum.digest('hex').slice(0, 32);
};

/** A hash as the three numbers by which packages are told apart. */
export const versionOf = (sum: string) => `1.${parseInt(sum.slice(0, 7), 16)}.${parseInt(sum.slice(7, 14), 16)}`;

/** Whether this was made before. */
export const isKept = (key: string) => existsSync(`${root}/${key}`);

/** What was made once isn't made again. `make` fills a folder; `key` names all that it depends on. Gives the folder. */
export function kept(key: string, make: (folder: string) => unknown): Promise<string> {
  const known = inWork.get(key);
  if (known) return known;
  const work = keep(`${root}/${key}`, make);
  inWork.set(key, work);
  return work;
}

async function keep(folder: string, make: (folder: string) => unknown): Promise<string> {
  if (existsSync(folder)) {
    const now = new Date();
    utimesSync(folder, now, now);
    return folder;
  }
  const unfinished = `${folder}.${process.pid}`;
  mkdirSync(unfinished, { recursive: true });
  await make(unfinished);
  // Another process may have made the same thing meanwhile.
  if (existsSync(folder)) rmSync(unfinished, { recursive: true });
  else renameSync(unfinished, folder);
  return folder;
}

export function dropUnused(): void {
  for (const name of readdirSync(root))
    if (statSync(`${root}/${name}`).mtimeMs < Date.now() - longest) rmSync(`${root}/${name}`, { recursive: true });
}
