import type { Game } from '../../../src/engine/game/game.ts';
import { FieldNode } from '../../../src/engine/input/field.ts';
import { ListNode } from '../../../src/engine/input/list.ts';
import { SliderNode } from '../../../src/engine/input/slider.ts';
import { ProgressNode } from '../../../src/engine/nodes/progress.ts';
import { compileScene } from '../../../src/engine/scenes/compile.ts';
import { SceneFile } from '../../../src/engine/scenes/scene-file.ts';
import type { SceneSource } from '../../../src/engine/scenes/source.ts';
import { TextNode } from '../../../src/engine/text/text-node.ts';
import page, { message } from './controls.scene.ts';

/** What players touch, and what scenes do by themselves. */
export function controls(game: Game): void {
  const file = (source: SceneSource) => new SceneFile(compileScene(source), source.path);
  const root = file(page).create(game);
  game.screen.add(root);

  let taps = 0;
  root.find('tapBtn')!.tapped.add(() => void (root.findAs(TextNode, 'tapsTxt')!.number = ++taps));
  root.find('offBtn')!.enabled = false;

  const slider = root.findAs(SliderNode, 'slider')!;
  const bar = root.findAs(ProgressNode, 'bar')!;
  bar.value = slider.value;
  slider.changed.add((value) => void (bar.value = value));

  root.findAs(FieldNode, 'name')!.entered.add((name) => void (root.findAs(TextNode, 'helloTxt')!.text = `Hello, ${name}!`));

  const [chat, row] = [root.findAs(ListNode, 'chat')!, file(message)];
  for (const words of [
    'Hello!',
    'Two more spins and the chest is ours, if everybody helps.',
    'Next one is mine.',
    'Who can spare a Moon Pearl? I give two cards for it.',
  ]) {
    const one = row.create(game);
    one.findAs(TextNode, 'text')!.text = words;
    chat.add(one);
  }
}
