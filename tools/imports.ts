import { dirname, join } from 'node:path/posix';

/**
 * The house, from the ground up. A folder may import straight from any file of a lower floor.
 * Its neighbours on the same floor it knows only through their `api.ts`.
 */
const floors: readonly (readonly string[])[] = [
  ['src/runtime'],
  ['src/engine'],
  ['src/framework'],
  ['src/net'],
  ['src/shell'],
  ['src/lobby', 'src/machine', 'src/bonus', 'src/store'],
  ['src/machines', 'src/minigames', 'src/offers', 'src/features'],
];
/** These load apart from the game, so each stands only on the folders named here. */
const standalone: Readonly<Record<string, readonly string[]>> = {
  'src/native': ['src/runtime'],
  'src/startup': ['src/runtime', 'src/native'],
  'src/sdk': ['src/runtime'],
};
/** From this floor on, those above use `api.ts`, too; only machines stand on their engine. */
const capabilities = floors.findIndex((floor) => floor.includes('src/machine'));
/** How deep below `src` the folder of one feature lies. Features are neighbours to each other, too. */
const depths: Readonly<Record<string, number>> = { 'src/machines': 2, 'src/minigames': 2, 'src/offers': 2, 'src/features': 3 };

/** What only the development server and the asset build need. A player's bundle must not find a way to it. */
const serverOnly = /^src\/(machine\/)?stand-in\/|[./](stand-in|stories|art|face)\.ts$|^src\/machines\/(registry|rulebooks|scenes)\.ts$/;
const isTest = /\.test\.ts$|[./]testkit\.ts$|\/playable\.ts$/;
const free = /\.test\.ts$|[./]testkit\.ts$|\/playable\.ts$|^(?!src\/)|^src\/(app|tests)\//;

const topOf = (path: string) => path.split('/').slice(0, 2).join('/');
const floorOf = (path: string) => floors.findIndex((floor) => floor.includes(topOf(path)));
const homeOf = (path: string) =>
  dirname(path)
    .split('/')
    .slice(0, 1 + (depths[topOf(path)] ?? 1))
    .join('/');

/** Why `from` must not import `to`, or nothing when it may. Types alone never reach a bundle. */
export function wrongImport(from: string, to: string, onlyTypes = false): string | undefined {
  if (/^(assets|src\/machine)\//.test(from) && to.startsWith('src/machines/') && !isTest.test(from))
    return 'machines stand on it, so it must not know them';
  if (free.test(from)) return undefined;
  if (to.startsWith('local/')) return 'local/ makes the client run on one machine; the client does not know it';
  if (!to.startsWith('src/')) return undefined;
  if (serverOnly.test(to) && !onlyTypes)
    return serverOnly.test(from) ? undefined : 'only the development server may use it; players never get it';
  if (homeOf(from) === homeOf(to) || serverOnly.test(from)) return undefined;
  const ground = standalone[topOf(from)];
  if (ground) return ground.includes(topOf(to)) ? undefined : `it loads apart from the game and stands on ${ground.join(' and ')} alone`;
  if (topOf(to) === 'src/sdk') return to.endsWith('/api.ts') ? undefined : `${topOf(to)} is reached through the api.ts of each SDK`;
  const [mine, theirs] = [floorOf(from), floorOf(to)];
  if (mine < 0 || theirs < 0) return `${topOf(mine < 0 ? from : to)} is on no floor; add it to tools/imports.ts`;
  if (theirs > mine) return `${topOf(to)} stands above ${topOf(from)}`;
  const isOpen = theirs < mine && (theirs < capabilities || topOf(from) === 'src/machines');
  return isOpen || to.endsWith('/api.ts') ? undefined : `${homeOf(to)} is reached through its api.ts`;
}

/** All wrong imports among the given sources, a line each. */
export function wrongImports(sources: ReadonlyMap<string, string>): string[] {
  return [...sources].flatMap(([from, text]) =>
    [...text.matchAll(/(\bimport type [^;]*?)?(?:\bfrom|\bimport)\s*\(?\s*'(\.[^']+)'/g)].flatMap(([, types, path]) => {
      const to = join(dirname(from), path!);
      const why = wrongImport(from, to, types !== undefined);
      return why ? [`${from} imports ${to}: ${why}.`] : [];
    }),
  );
}
