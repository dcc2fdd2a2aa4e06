import type { Game } from '../../../src/engine/game/game.ts';
import type { SceneNode } from '../../../src/engine/nodes/node.ts';
import { compileScene } from '../../../src/engine/scenes/compile.ts';
import { SceneFile } from '../../../src/engine/scenes/scene-file.ts';
import type { SceneSource } from '../../../src/engine/scenes/source.ts';

/** Goes the whole way that every scene goes: from its source to a file, and from there to nodes in `parent`. */
export function make(game: Game, source: SceneSource, parent = game.screen): SceneNode {
  const root = new SceneFile(compileScene(source), source.path).create(game);
  parent.add(root);
  return root;
}
