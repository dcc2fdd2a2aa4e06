import type { Assets } from '../../../src/engine/content/assets.ts';
import { Game } from '../../../src/engine/game/game.ts';
import type { SceneNode } from '../../../src/engine/nodes/node.ts';
import { compileScene } from '../../../src/engine/scenes/compile.ts';
import { SceneFile } from '../../../src/engine/scenes/scene-file.ts';
import type { SceneSource } from '../../../src/engine/scenes/source.ts';
import { IUIFactory } from '../../../src/framework/views/view.ts';
import type { Host } from '../../../src/runtime/host.ts';
import { provide } from '../../../src/runtime/inject.ts';

/** Goes the whole way that every scene goes: from its source to a file, and from there to nodes in `parent`. */
export function make(game: Game, source: SceneSource, parent = game.screen, assets: Assets = game.content): SceneNode {
  const root = new SceneFile(compileScene(source), source.path).create(game, assets);
  parent.add(root);
  return root;
}

/** A host whose views find these scenes, too, which lie in no package. */
export function withScenes(outer: Host, scenes: readonly SceneSource[]): Host {
  const game = outer.get(Game);
  const drawn = new Map(scenes.map((source) => [source.path, new SceneFile(compileScene(source), source.path)]));
  const factory = outer.get(IUIFactory);
  return outer.open('Gallery', [
    provide(IUIFactory, () => ({ create: async (view) => drawn.get(view.path)?.create(game) ?? factory.create(view) })),
  ]);
}
