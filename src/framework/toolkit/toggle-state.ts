import type { ToggleNode } from '../../engine/input/toggle.ts';
import type { Life } from '../../runtime/life.ts';
import { Observable } from '../../runtime/observable.ts';

/** Whether a toggle is on, and whether the mouse is over it, as values that tell their changes. */
export function toggleState(life: Life, toggle: ToggleNode): { checked: Observable<boolean>; hover: Observable<boolean> } {
  const { touches } = toggle.game;
  const [checked, hover] = [new Observable(toggle.checked), new Observable(false)];
  life.on(toggle.stateChanged, (now) => (checked.value = now));
  life.on(touches.hovered, () => (hover.value = touches.mouse !== undefined && touches.nodeAt(touches.mouse) === toggle));
  return { checked, hover };
}
