/** For the game server and the tools. Players learn from the server which machines there are. */

import { existsSync, readdirSync } from 'node:fs';
import type { Face } from '../../assets/faces/face.ts';

const here = new URL('.', import.meta.url);
const files = readdirSync(here)
  .map((folder) => new URL(`${folder}/face.ts`, here))
  .filter((file) => existsSync(file));
const lists = await Promise.all(files.map((file): Promise<{ default: readonly Face[] }> => import(/* @vite-ignore */ file.href)));

/** Every machine of the game: those that have a face. */
export const faces: readonly Face[] = lists.flatMap((list) => list.default).sort((a, b) => a.machine - b.machine);
export const registry: Readonly<Record<number, Face>> = Object.fromEntries(faces.map((face) => [face.machine, face]));
