import type { Game } from '../../../src/engine/game/game.ts';
import { ListNode } from '../../../src/engine/input/list.ts';
import type { SceneNode } from '../../../src/engine/nodes/node.ts';
import { compileScene } from '../../../src/engine/scenes/compile.ts';
import { SceneFile } from '../../../src/engine/scenes/scene-file.ts';
import type { SceneSource } from '../../../src/engine/scenes/source.ts';
import { TextNode } from '../../../src/engine/text/text-node.ts';
import page, { soundButton } from './words.scene.ts';

/** What is read, and what is heard. */
export function words(game: Game): void {
  const file = (source: SceneSource) => new SceneFile(compileScene(source), source.path);
  const root = file(page).create(game);
  game.screen.add(root);

  const counters = root.find('counters')!.all(TextNode);
  root.animate(() => {
    counters.forEach((counter, i) => (counter.number = Math.floor(game.gameTime.totalTime * (i + 1) ** 2)));
    return false;
  });

  const list = root.findAs(ListNode, 'sounds')!;
  const button = file(soundButton);
  const add = (caption: string, tapped: (node: SceneNode) => void) => {
    const row = button.create(game);
    row.findAs(TextNode, 'caption')!.text = caption;
    row.find('btn')!.tapped.add(() => tapped(row));
    list.add(row);
  };
  add('mute', (row) => {
    game.sounds.isMuted = !game.sounds.isMuted;
    row.findAs(TextNode, 'caption')!.text = game.sounds.isMuted ? 'unmute' : 'mute';
  });
  for (const name of game.content.sounds) add(name, () => void game.sounds.play(name));
}
