import { execFile } from 'node:child_process';
import { existsSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { promisify } from 'node:util';
import { kept } from '../../tools/assets/kept.ts';
import { Sources } from '../../tools/assets/sources.ts';

/** What players see of the machine before it runs, and what it asks for itself. */
export type PictureSet = 'outside' | 'machine';

const program = 'local/external-machine/draw.ts';
/** Reading all drawings and drawing takes seconds, in which a server would answer nobody. */
const drawElsewhere = (set: PictureSet, folder: string): Promise<unknown> =>
  promisify(execFile)(process.execPath, ['--import', 'tsx', program, set, folder]);

/** The folder with these pictures. They are drawn on a fresh clone, and when a drawing has changed. */
export const picturesOf = (set: PictureSet, draw = drawElsewhere): Promise<string> =>
  kept(`external-machine-${set}-${new Sources().hashOf([program, 'package-lock.json'])}`, (folder) => draw(set, folder));

/** As WebP; nothing where there is none of that name. */
export async function machinePicture(name: string): Promise<Buffer | undefined> {
  for (const set of ['outside', 'machine'] as const) {
    const file = `${await picturesOf(set)}/${name}.webp`;
    if (existsSync(file)) return readFile(file);
  }
  return undefined;
}
