import { Signal } from '../../runtime/signal.ts';
import { tween } from '../../runtime/steps.ts';
import { curves } from '../actions/easing.ts';
import { Motion } from '../actions/motion.ts';
import { SceneNode } from '../nodes/node.ts';
import { registerProperties } from '../nodes/properties.ts';
import type { SpriteNode } from '../nodes/sprite.ts';
import type { Picture } from '../render/texture.ts';
import { TextNode } from '../text/text-node.ts';
import { Press } from './press.ts';

/** A picture of a button in its three looks. */
export interface Face {
  readonly sprite: SpriteNode;
  readonly up: Picture | undefined;
  readonly down: Picture | undefined;
  readonly disabled: Picture | undefined;
}

/** Gives under the finger and springs back. */
export class ButtonNode extends SceneNode {
  override touch = new Press(this, (isDown) => this.#press(isDown));
  override press = this.touch;
  readonly #faces: Face[] = [];
  /** `checked` has changed, by a finger or by code. The states of a scene can follow it. */
  readonly stateChanged = new Signal<boolean>();
  #checked = false;
  readonly #motion = new Motion(this);
  /** Where a layout has put it. Without one, its states show that it is pressed. */
  #place: Parameters<SceneNode['place']> | undefined;
  #give = 1;

  addFace(face: Face): void {
    this.#faces.push(face);
    if (!this.enabled) this.enabledChanged();
  }

  /** A button is down under the finger; a toggle is on. */
  get checked(): boolean {
    return this.#checked;
  }
  set checked(checked: boolean) {
    const isNew = checked !== this.#checked;
    this.#checked = checked;
    this.showChecked(checked);
    if (isNew) this.stateChanged.emit(checked);
  }
  protected showChecked(checked: boolean): void {
    this.#show(checked);
  }
  protected pressed(isDown: boolean): void {
    this.checked = isDown;
  }

  override place(...place: Parameters<SceneNode['place']>): void {
    this.#place = place;
    const [x, y, width, height, scale = 1] = place;
    super.place(x, y, width, height, scale * this.#give);
  }

  protected override enabledChanged(): void {
    this.#show(false);
    // Round the letters, the colour of the button would still promise that it can be tapped.
    if (this.#faces.some(({ disabled }) => disabled)) for (const text of this.all(TextNode)) text.saturation = this.enabled ? 1 : 0;
  }

  #press(isDown: boolean): void {
    if (isDown) this.game.buttonPressed.emit();
    this.#show(isDown);
    this.pressed(isDown);
    const [from, to] = [this.#give, isDown ? 0.96 : 1];
    const draw = (part: number) => {
      this.#give = from + (to - from) * part;
      if (this.#place) this.place(...this.#place);
    };
    this.#motion.play(isDown ? tween(60, draw, curves.out) : tween(140, draw, curves.spring));
  }

  #show(isDown: boolean): void {
    for (const { sprite, up, down, disabled } of this.#faces) sprite.shown = (this.enabled ? isDown && down : disabled) || up;
  }
}

registerProperties(ButtonNode, { Down: ['BOOL', 'checked'] });
