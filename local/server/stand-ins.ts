import { readdirSync } from 'node:fs';
import type { StandIn } from '../../src/stand-in/stand-in.ts';

const src = new URL('../../src/', import.meta.url);

/** What the features' own `stand-in.ts` files answer, gathered from all of `src`. */
export async function gatherStandIns(): Promise<StandIn> {
  const files = readdirSync(src, { recursive: true, encoding: 'utf8' }).filter(
    (file) => /[\\/]stand-in\.ts$/.test(file) && !/^stand-in[\\/]/.test(file),
  );
  const modules = (await Promise.all(files.map((file) => import(new URL(file, src).href)))) as Record<string, StandIn>[];
  return Object.assign({}, ...modules.flatMap((each) => Object.values(each))) as StandIn;
}
