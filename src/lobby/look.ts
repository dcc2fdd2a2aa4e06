import { container, full, type Look, type SourceNode, sprite } from '../engine/scenes/source.ts';
import { timerChip } from '../framework/look/controls.ts';

/** A timer on the frame of what it belongs to, whose gold must not run through the numbers. */
export function timerOnFrame(look: Look): SourceNode {
  const chip = timerChip(look);
  const ground = [1, 2].map(() => sprite('ui/field', { size: full, margin: [14, 0, 0, 0] }));
  return container(chip, ground, 'children' in chip && chip.children);
}
