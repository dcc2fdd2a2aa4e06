/*
 * Builds the controls page and ties its nodes together: taps to a counter, the slider to its bar,
 * the field to a greeting, and the pad to the name of the gesture.
 */
import type { Game } from '../../../src/engine/game/game.ts';
import { FieldNode } from '../../../src/engine/input/field.ts';
import { SliderNode } from '../../../src/engine/input/slider.ts';
import { ProgressNode } from '../../../src/engine/nodes/progress.ts';
import { TextNode } from '../../../src/engine/text/text-node.ts';
import page from './controls.scene.ts';
import { make } from './make.ts';

/** What players touch. */
export function controls(game: Game): void {
  const root = make(game, page);

  let taps = 0;
  // Counted up before it is shown, so the first tap shows 1.
  root.find('tapBtn')!.tapped.add(() => void (root.findAs(TextNode, 'tapsTxt')!.number = ++taps));
  root.find('offBtn')!.enabled = false;

  const slider = root.findAs(SliderNode, 'slider')!;
  const bar = root.findAs(ProgressNode, 'bar')!;
  // The slider starts at 0.4 and tells only of changes, so the bar gets its first value here.
  bar.value = slider.value;
  slider.changed.add((value) => void (bar.value = value));

  // The greeting waits until the name is entered and does not follow each key.
  root.findAs(FieldNode, 'name')!.entered.add((name) => void (root.findAs(TextNode, 'helloTxt')!.text = `Hello, ${name}!`));

  const pad = root.find('pad')!;
  const say = (what: string) => void (pad.findAs(TextNode, 'padTxt')!.text = what);
  pad.tapped.add(() => say('Tapped'));
  pad.held.add(() => say('Held'));
  pad.swiped.add((direction) => say(`Swiped ${direction}`));
}
