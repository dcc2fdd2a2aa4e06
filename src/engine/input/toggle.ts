import type { Game } from '../game/game.ts';
import { Signal } from '../../runtime/signal.ts';
import { ButtonNode } from './button.ts';

/** Changes with every tap: its first child is seen while it is off, its second one while it is on. */
export class ToggleNode extends ButtonNode {
  /** The player has changed it. */
  readonly changed = new Signal<boolean>();
  #checked = false;

  constructor(game: Game) {
    super(game);
    this.touch.tapped.add(() => {
      this.checked = !this.checked;
      this.changed.emit(this.checked);
    });
  }

  get checked(): boolean {
    return this.#checked;
  }
  set checked(checked: boolean) {
    this.#checked = checked;
    const [off, on] = this.children;
    if (off) off.visible = !checked;
    if (on) on.visible = checked;
  }
}
