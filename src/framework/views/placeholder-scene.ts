import type { Game } from '../../engine/game/game.ts';
import { FieldNode } from '../../engine/input/field.ts';
import { ListNode } from '../../engine/input/list.ts';
import { ScrollBarNode } from '../../engine/input/scroll-bar.ts';
import { SliderNode } from '../../engine/input/slider.ts';
import { ToggleNode } from '../../engine/input/toggle.ts';
import { SceneNode } from '../../engine/nodes/node.ts';
import { ProgressNode } from '../../engine/nodes/progress.ts';
import { SpriteNode } from '../../engine/nodes/sprite.ts';
import { compileScene } from '../../engine/scenes/compile.ts';
import { SceneFile } from '../../engine/scenes/scene-file.ts';
import {
  byKind,
  column,
  field,
  full,
  holder,
  list,
  progress,
  scene,
  type SceneSource,
  slider,
  type SourceNode,
  sprite,
  text,
  toggle,
  wait,
} from '../../engine/scenes/source.ts';
import { TextNode } from '../../engine/text/text-node.ts';
import { captionButton } from '../look/buttons.ts';
import { message } from '../look/popups.ts';
import type { Part, SceneView } from './view.ts';

const nodes = new Map<unknown, (id: string) => SourceNode>([
  [TextNode, (id) => text(id, 'body', { id, size: [240, 32] })],
  [SpriteNode, (id) => sprite('', { id, size: [96, 96] })],
  [ProgressNode, (id) => progress(id, '', { size: [240, 24] })],
  [ListNode, (id) => list(id, { size: [480, 280] })],
  [ToggleNode, (id) => toggle(id, { size: [104, 46] }, sprite('ui/toggle-off'), sprite('ui/toggle-on'))],
  [SliderNode, (id) => slider(id, { size: [240, 44] }, sprite('ui/knob'), sprite('ui/progress-track', { size: full }))],
  [ScrollBarNode, (id) => byKind('scrollBar', { id, size: [6, 200] })],
  [FieldNode, (id) => field(id, 'body', { size: [240, 40] })],
  [SceneNode, (id) => holder(id, { size: [96, 64] })],
]);

function nodeOf({ id, node, kind, states }: Part<unknown>): SourceNode {
  if (kind === 'button') return captionButton(id, id.replace(/Btn$/, '').toUpperCase());
  const source = nodes.get(node)!(id);
  return states ? { ...source, states: Object.fromEntries(states.map((name) => [name, wait(0)])) } : source;
}

function sourceOf({ path, parts }: SceneView): SceneSource {
  const all = Object.values<Part<unknown>>(parts);
  const content = column({ size: ['own', 'own'], gap: 12 }, all.map(nodeOf));
  const isPopup = all.some(({ result }) => result !== undefined);
  return scene(path, isPopup ? message({ size: [640, 560], title: path.split('/').at(-1)! }, content) : content);
}

const files = new Map<string, SceneFile>();

/** A scene with all that a view asks for, so that it can be played and tested before anybody has drawn it. */
export function placeholderScene(game: Game, view: SceneView): SceneNode {
  const file = files.get(view.path) ?? new SceneFile(compileScene(sourceOf(view)), view.path);
  files.set(view.path, file);
  return file.create(game);
}
