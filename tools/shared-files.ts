import { resolve } from 'node:path';
import type { Rolldown } from 'vite';

/** The scripts before the game, in their order. Each brings nothing but its own, and what the ones before it have brought. */
const early = { bridge: 'src/native/bridge/main.ts', first: 'src/startup/early/main.ts' };

/**
 * What several parts of the game need comes in about ninety files up to the lobby, instead of 350 small ones. A part may
 * bring some code along that it doesn't need; only the scripts before the splash don't.
 */
export const sharedFiles = {
  codeSplitting: {
    groups: [
      {
        debugName: 'shared',
        name: (id, modules) => Object.entries(early).find(([, entry]) => loadedBy(resolve(entry), modules).has(id))?.[0] ?? 'shared',
        minShareCount: 2,
        entriesAware: true,
        entriesAwareMergeThreshold: 60_000,
      },
    ],
  },
  strictExecutionOrder: true,
  chunkFileNames: ({ name }) => `assets/${name.split('~')[0]}-[hash].js`,
} satisfies Rolldown.OutputOptions;

const found = new Map<string, ReadonlySet<string>>();
function loadedBy(entry: string, modules: Rolldown.ChunkingContext): ReadonlySet<string> {
  const known = found.get(entry);
  if (known) return known;
  const loaded = new Set([entry]);
  for (const id of loaded) for (const imported of modules.getModuleInfo(id)?.importedIds ?? []) loaded.add(imported);
  found.set(entry, loaded);
  return loaded;
}
