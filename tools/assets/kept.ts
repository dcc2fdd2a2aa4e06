/** The cache of the asset build. Its keys are hashes of content, so all clones and work trees of a user share it. */
import { createHash } from 'node:crypto';
import { accessSync, constants, existsSync, mkdirSync, mkdtempSync, readdirSync, renameSync, rmSync, statSync, utimesSync } from 'node:fs';
import { homedir } from 'node:os';
import { dirname, join } from 'node:path';

const { XDG_CACHE_HOME: chosen, LOCALAPPDATA: onWindows } = process.env;
const ofUser = chosen || onWindows || join(homedir(), process.platform === 'darwin' ? 'Library/Caches' : '.cache');
const shared = join(ofUser, 'glimmerbay', 'assets');
const root = isWritable(shared) ? shared : '.cache/assets'; // some build machines have no home
const longest = 7 * 24 * 3_600_000; // ms without being used

function isWritable(folder: string): boolean {
  try {
    mkdirSync(folder, { recursive: true });
    accessSync(folder, constants.W_OK);
    return true;
  } catch {
    return false;
  }
}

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
  const work = inWork.get(key) ?? keep(join(root, key), make).finally(() => inWork.delete(key));
  inWork.set(key, work);
  return work;
}

/** The same for a folder elsewhere, which is lost when somebody drops it from there. */
export async function keep(folder: string, make: (folder: string) => unknown): Promise<string> {
  if (isThere(folder)) return folder;
  mkdirSync(dirname(folder), { recursive: true });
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

/** Says so by marking it as used. */
function isThere(folder: string): boolean {
  const now = new Date();
  try {
    utimesSync(folder, now, now);
    return true;
  } catch {
    return false;
  }
}

/** What nobody has used for so long. Other processes may be reading, making or dropping things at the same time. */
export function dropUnused(from = root, ms = longest): void {
  for (const name of existsSync(from) ? readdirSync(from) : []) {
    const used = statSync(join(from, name), { throwIfNoEntry: false })?.mtimeMs ?? Infinity;
    if (used > Date.now() - ms) continue;
    const dropped = join(from, `dropped-${process.pid}-${name}`);
    try {
      renameSync(join(from, name), dropped); // at once, so that nobody finds half of it
      rmSync(dropped, { recursive: true, force: true });
    } catch {
      // Somebody else was quicker.
    }
  }
}
