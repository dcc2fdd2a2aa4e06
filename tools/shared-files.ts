import { resolve } from 'node:path';
import type { Rolldown } from 'vite';

const first = resolve('src/startup/early/main.ts');

/**
 * What several parts of the game need comes in about ninety files up to the lobby, instead of 350 small ones. A part may
 * bring some code along that it doesn't need; only the script that shows the splash brings nothing but its own.
 */
export const sharedFiles = {
  codeSplitting: {
    groups: [
      {
        debugName: 'shared',
        name: (id, modules) => (loadedBy(first, modules).has(id) ? 'first' : 'shared'),
        minShareCount: 2,
        entriesAware: true,
        entriesAwareMergeThreshold: 60_000,
      },
    ],
  },
  strictExecutionOrder: true,
  chunkFileNames: ({ name }) => `assets/${name.split('~')[0]}-[hash].js`,
} satisfies Rolldown.OutputOptions;

let found: Set<string> | undefined;
function loadedBy(entry: string, modules: Rolldown.ChunkingContext): ReadonlySet<string> {
  if (!found) {
    found = new Set([entry]);
    for (const id of found) for (const imported of modules.getModuleInfo(id)?.importedIds ?? []) found.add(imported);
  }
  return found;
}
