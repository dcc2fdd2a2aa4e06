import type { Plugin, Rolldown } from 'vite';

/** When a script asks for another one, the browser is told at once what else that one needs, but not what is there already. */
export function preloads(): Plugin {
  let bundle: Rolldown.OutputBundle = {};
  const loadedWith = (file: string) => {
    const files = new Set([file]);
    for (const each of files) {
      const chunk = bundle[each];
      if (chunk?.type === 'chunk') for (const imported of chunk.imports) files.add(imported);
    }
    return files;
  };
  const known = new Map<string, ReadonlySet<string>>();
  return {
    name: 'preloads',
    config: () => ({
      build: {
        modulePreload: {
          resolveDependencies(file, needed, { hostId, hostType }) {
            if (hostType === 'html') return needed;
            if (!known.has(hostId)) known.set(hostId, loadedWith(hostId));
            return needed.filter((each) => each !== file && !known.get(hostId)!.has(each));
          },
        },
      },
    }),
    generateBundle: {
      order: 'pre',
      handler(_, files) {
        bundle = files;
      },
    },
  };
}
