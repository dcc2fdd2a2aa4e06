/*
 * Tests the rules on who may import whom, first on pairs of paths, then on source text. The pairs
 * go straight to `wrongImport`, which judges by the paths alone, so the files named need not
 * exist. The texts go through `wrongImports`, which finds the imports, resolves each against the
 * importing file and asks `wrongImport` about it.
 */
import { expect, test } from 'vitest';
import { wrongImport, wrongImports } from './imports.ts';

// Quests may import `src/net/login.ts`, which lies on floor 3, below the first capabilities on
// floor 5. `src/lobby/hall/table.ts` is on floor 5 itself, which opens only to machines, so others
// need an `api.ts` there.
test.each([
  ['src/framework/views/view.ts', 'src/runtime/life.ts', true],
  ['src/runtime/life.ts', 'src/framework/views/view.ts', false],
  ['src/features/progression/quests/index.ts', 'src/features/account/settings/api.ts', true],
  ['src/features/progression/quests/index.ts', 'src/features/account/settings/popup.ts', false],
  ['src/features/progression/quests/index.ts', 'src/lobby/hall/table.ts', false],
  ['src/features/progression/quests/index.ts', 'src/net/login.ts', true],
  ['src/lobby/lobby.ts', 'src/store/buy.ts', false],
  ['src/machines/664/machine.ts', 'src/machine/kit/coin-grab.ts', true],
  ['src/machines/664/machine.ts', 'src/machines/1/machine.ts', false],
  ['src/machines/art.ts', 'src/machines/registry.ts', true],
  ['src/machine/stand-in/odds.ts', 'src/machines/numbers.ts', false],
  ['assets/packages/hall.ts', 'src/machines/registry.ts', false],
  ['src/machines/load.ts', 'src/machines/registry.ts', false],
  ['src/startup/login.ts', 'src/native/bridge.ts', true],
  ['src/native/bridge.ts', 'src/startup/login.ts', false],
  ['src/features/diagnostics/cheat/index.ts', 'src/features/account/settings/popup.ts', false],
  ['src/native/bridge.ts', 'src/engine/node.ts', false],
  ['src/features/account/settings/index.ts', 'src/features/account/settings/stand-in.ts', false],
  ['src/features/account/settings/stand-in.ts', 'src/stand-in/player.ts', true],
  ['src/features/account/settings/index.ts', 'local/server/server.ts', false],
  ['src/features/account/settings/settings.test.ts', 'src/features/account/settings/stand-in.ts', true],
  ['src/app/main.ts', 'src/lobby/lobby.ts', true],
])('%s may import %s: %s', (from, to, may) => {
  expect(wrongImport(from, to) === undefined).toBe(may);
});

test('every kind of import is seen', () => {
  // All four targets lie above `src/engine`, so an import that the pattern overlooks makes the
  // count fall below 4.
  const source = `import { a } from '../features/a/a.ts';\nexport * from '../lobby/b.ts';\nconst c = () => import('../net/c.ts');\nimport '../shell/d.ts';`;
  expect(wrongImports(new Map([['src/engine/node.ts', source]]))).toHaveLength(4);
});

test('the server lends its types, not its code', () => {
  // The type import runs over several lines and ends at its semicolon, so it must not excuse the
  // plain import after it.
  const source = `import type {\n  A,\n} from './stand-in/a.ts';\nimport { b } from './stand-in/b.ts';`;
  expect(wrongImports(new Map([['src/machine/machine.ts', source]]))).toEqual([expect.stringContaining('stand-in/b.ts')]);
});
