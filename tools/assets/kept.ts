/** The cache of the asset build. Its keys are hashes of content, so any number of processes and work trees may share it. */

import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, mkdtempSync, readdirSync, renameSync, rmSync, statSync, utimesSync } from 'node:fs';

const root = '.cache/kept';
const longest = 3 * 24 * 3_600_000; // ms without being used

export const hash = (...parts: readonly (string | Uint8Array)[]) => {
  const sum = createHash('sha256');
  for (const part of parts) sum.update(part).update('\0');
  return sum.digest('hex').slice(0, 32);
};

/** A hash as the three numbers by which packages are told apart. */
export const versionOf = (sum: string) => `1.${parseInt(sum.slice(0, 7), 16)}.${parseInt(sum.slice(7, 14), 16)}`;

const inWork = new Map<string, Promise<string>>();

/** What was made once isn't made again. `make` fills a folder; `key` names all that it depends on. Gives the folder. */
export function kept(key: string, make: (folder: string) => unknown): Promise<string> {
  const work = inWork.get(key) ?? keep(`${root}/${key}`, make).finally(() => inWork.delete(key));
  inWork.set(key, work);
  return work;
}

async function keep(folder: string, make: (folder: string) => unknown): Promise<string> {
  if (existsSync(folder)) {
    const now = new Date();
    utimesSync(folder, now, now);
    return folder;
  }
  mkdirSync(root, { recursive: true });
  const unfinished = mkdtempSync(`${folder}.`);
  try {
    await make(unfinished);
    renameSync(unfinished, folder);
  } catch (error) {
    rmSync(unfinished, { recursive: true, force: true });
    if (!existsSync(folder)) throw error; // otherwise another process has made the same thing meanwhile
  }
  return folder;
}

export function dropUnused(): void {
  for (const name of existsSync(root) ? readdirSync(root) : []) {
    const used = statSync(`${root}/${name}`, { throwIfNoEntry: false })?.mtimeMs ?? Infinity;
    if (used < Date.now() - longest) rmSync(`${root}/${name}`, { recursive: true, force: true });
  }
}
