import { beforeAll, expect, test } from 'vitest';
import type { Game } from '../engine/game/game.ts';
import { ButtonNode } from '../engine/input/button.ts';
import type { SceneNode } from '../engine/nodes/node.ts';
import { compileScene } from '../engine/scenes/compile.ts';
import { SceneFile } from '../engine/scenes/scene-file.ts';
import type { SceneSource } from '../engine/scenes/source.ts';
import { type DeclaredView, viewDeclared } from '../framework/views/declared-views.ts';
import type { Part } from '../framework/views/view.ts';
import { loadClient, placeOf } from './testkit.ts';

const sceneFiles = import.meta.glob<SceneSource | readonly SceneSource[]>('../**/*.scene.ts', { import: 'default' });

/** What the code expects of a scene and would not find in it. */
function mismatches(game: Game, scene: SceneSource, parts: readonly Part<unknown>[]): string[] {
  const root = new SceneFile(compileScene(scene), scene.path).create(game);
  const lacking = parts.flatMap(({ id, node: wanted, states = [], optional }) => {
    const node = root.id === id && root instanceof wanted ? root : root.findAs(wanted, id);
    if (!node) return optional ? [] : `has no ${wanted.name} "${id}"`;
    return states.filter((state) => !node.states?.has(state)).map((state) => `has no state "${state}" on "${id}"`);
  });
  root.dispose();
  return lacking;
}

/** Such as "item_3", the "place_odd" of a roulette, and tabs. */
const isFoundByPattern = (node: SceneNode): boolean => /\d|^place_/.test(node.id) || node.find('tabStates') !== undefined;

/** Buttons that no view names. They do nothing, and yet keep the finger from the larger one behind them. */
function deadButtons(game: Game, scene: SceneSource, named: ReadonlySet<string>): string[] {
  const root = new SceneFile(compileScene(scene), scene.path).create(game);
  const dead = root.all(ButtonNode).filter((node) => !named.has(node.id) && !isFoundByPattern(node));
  root.dispose();
  return dead.map(({ id }) => id);
}

const views: DeclaredView[] = [];
beforeAll(async () => {
  viewDeclared.add((view) => void views.push(view));
  await loadClient();
});

test('every view and popup finds its nodes and states in its scene', async () => {
  // Only now: it declares views of its own when it is loaded.
  const { blankGame } = await import('../framework/testkit.ts');
  const game = blankGame();

  const scenes = new Map<string, { readonly scene: SceneSource; readonly file: string }>();
  for (const [file, load] of Object.entries(sceneFiles))
    for (const scene of [await load()].flat()) scenes.set(scene.path, { scene, file: placeOf(file) });

  const named = new Map<string, Set<string>>();
  const faults = views.flatMap(({ path: declared, parts, example }) => {
    if (typeof declared !== 'string' && example === undefined) return []; // which skin? Only data could tell
    const path = typeof declared === 'string' ? declared : declared(example as never);
    const found = scenes.get(path);
    if (!found) return `The code shows "${path}", but no *.scene.ts file has that scene.`;
    named.set(path, new Set([...(named.get(path) ?? []), ...Object.values(parts).map(({ id }) => id)]));
    return mismatches(game, found.scene, Object.values(parts)).map((what) => `"${path}" in ${found.file} ${what}, which its view expects.`);
  });
  for (const [path, ids] of named) {
    const { scene, file } = scenes.get(path)!;
    for (const id of deadButtons(game, scene, ids)) faults.push(`"${path}" in ${file} has a button "${id}" that no view names.`);
  }
  expect([faults, views.length > 10]).toEqual([[], true]);
});
