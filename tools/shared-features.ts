import { readdirSync, readFileSync } from 'node:fs';
import { resolve } from 'node:path';
import type { Plugin } from 'vite';

const file = /import\('(\.\/[\w/-]+\.ts)'\)/g;
/** Features without flags start for everybody. */
const isForAll = (module: string) => !/flags: \[[^\]]|\b(when|anyOf|unless)[:(]/.test(module);
const groupOf = (module: string) => (module.includes('early: true') ? 'early-features' : 'features');

/** The code of features that start for everybody comes in two files, those that start early first, and not in one for each of them. */
export function sharedFeatures(): Plugin {
  const groups = new Map<string, string[]>([
    ['early-features', []],
    ['features', []],
  ]);
  const modules = new Map(
    readdirSync('src', { recursive: true, encoding: 'utf8' })
      .filter((path) => path.endsWith('/module.ts'))
      .sort()
      .map((path) => [resolve('src', path), readFileSync(resolve('src', path), 'utf8')] as const)
      .filter(([, code]) => isForAll(code)),
  );
  for (const [path, code] of modules)
    for (const [, loaded] of code.matchAll(file)) groups.get(groupOf(code))!.push(resolve(path, '..', loaded!));

  const prefix = 'virtual:';
  return {
    name: 'shared-features',
    apply: 'build',
    resolveId: (id) => (id.startsWith(prefix) && groups.has(id.slice(prefix.length)) ? `\0${id}` : undefined),
    load: (id) =>
      id.startsWith(`\0${prefix}`)
        ? groups
            .get(id.slice(prefix.length + 1))
            ?.map((path, i) => `export { default as feature${i} } from ${JSON.stringify(path)};`)
            .join('\n')
        : undefined,
    transform: {
      order: 'pre',
      handler(code, id) {
        if (!modules.has(id)) return undefined;
        const group = groupOf(code);
        const from = (loaded: string) => groups.get(group)!.indexOf(resolve(id, '..', loaded));
        const shared = code.replace(
          file,
          (_, loaded: string) => `import('${prefix}${group}').then((all) => ({ default: all.feature${from(loaded)} }))`,
        );
        return { code: shared, map: null }; // no line moves
      },
    },
  };
}
