import type { Game } from '../engine/game/game.ts';
import type { SceneNode } from '../engine/nodes/node.ts';
import { compileScene } from '../engine/scenes/compile.ts';
import { SceneFile } from '../engine/scenes/scene-file.ts';
import {
  column,
  container,
  holder,
  list,
  progress,
  scene,
  type SceneSource,
  type SourceNode,
  sprite,
  text,
  wait,
} from '../engine/scenes/source.ts';
import { captionButton } from './look/buttons.ts';
import { message } from './look/popups.ts';
import type { Part, SceneView } from './view.ts';

const nodes: Record<Part<unknown>['kind'], (part: Part<unknown>) => SourceNode | false> = {
  text: ({ id }) => text(id, 'body', { id, size: [240, 32] }),
  button: ({ id }) => captionButton(id, id.replace(/Btn$/, '').toUpperCase()),
  sprite: ({ id }) => sprite('', { id, size: [96, 96] }),
  progress: ({ id }) => progress(id, '', { size: [240, 24] }),
  states: ({ id, states = [] }) => container({ id, size: [24, 24], states: Object.fromEntries(states.map((name) => [name, wait(0)])) }),
  picture: ({ id }) => holder(id, { size: [96, 96] }),
  holder: ({ id }) => holder(id, { size: [240, 64] }),
  list: ({ id }) => list(id, { size: [480, 280] }),
  event: () => false,
};

function sourceOf({ path, parts }: SceneView): SceneSource {
  const all = Object.values<Part<unknown>>(parts);
  const content = column(
    { size: ['own', 'own'], gap: 12 },
    all.map((part) => nodes[part.kind](part)),
  );
  const isPopup = all.some(({ result }) => result !== undefined);
  return scene(path, isPopup ? message({ size: [640, 560], title: path.split('/').at(-1)! }, content) : content);
}

const files = new Map<string, SceneFile>();

/** A scene with all that a view asks for, so that it can be played and tested before anybody has drawn it. */
export function declared(game: Game, view: SceneView): SceneNode {
  const file = files.get(view.path) ?? new SceneFile(compileScene(sourceOf(view)), view.path);
  files.set(view.path, file);
  return file.create(game);
}
