import { Signal } from '../../runtime/signal.ts';
import type { Game } from '../game/game.ts';
import { ButtonNode } from './button.ts';

/** Changes with every tap: its first child is seen while it is off, its second one while it is on. */
export class ToggleNode extends ButtonNode {
  /** The player has changed it. */
  readonly changed = new Signal<boolean>();

  constructor(game: Game) {
    super(game);
    this.touch.tapped.add(() => {
      this.checked = !this.checked;
      this.changed.emit(this.checked);
    });
  }

  protected override pressed(): void {}
  protected override showChecked(checked: boolean): void {
    if (this.children.length !== 2) return; // its states show it
    this.children[0]!.visible = !checked;
    this.children[1]!.visible = checked;
  }
}
