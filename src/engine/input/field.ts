import { type Disposable, Signal } from '../../runtime/signal.ts';
import type { Game } from '../game/game.ts';
import { FillNode } from '../nodes/fill.ts';
import { byHand, SceneNode } from '../nodes/node.ts';
import { type TextLook, TextNode } from '../text/text-node.ts';
import type { Typing } from './keyboard.ts';

/** Units: the cursor's width. */
const thin = 3;
/** Milliseconds for which the cursor is seen, and then not. */
const blink = 500;

/** A text that the player types: one line, or several where its look says `wrap`. */
export class FieldNode extends SceneNode {
  maxLength = 100;
  inputType: Typing['type'] = 'text';
  readonly changed = new Signal<string>();
  /** The player has pressed Enter. */
  readonly entered = new Signal<string>();

  readonly #label: TextNode;
  /** The text before the cursor, to know where it ends. */
  readonly #before: TextNode;
  readonly #cursor: FillNode;
  #text = '';
  #hint = '';
  #typing: Disposable | undefined;

  constructor(game: Game, look: TextLook) {
    super(game);
    this.clip = true;
    const line = { ...look, alignX: 0, alignY: 0, shrink: false, markup: false };
    this.#before = new TextNode(game, line);
    this.#label = new TextNode(game, line);
    this.#cursor = new FillNode(game);
    this.#label.layout = this.#before.layout = byHand;
    this.#label.pivotX = this.#label.pivotY = this.#cursor.pivotX = 0;
    this.#before.visible = this.#cursor.visible = false;
    this.add(this.#before);
    this.add(this.#label);
    this.add(this.#cursor);
    this.tapped.add(() => this.type());
    this.life.own(() => this.#typing?.dispose());
  }

  get text(): string {
    return this.#text;
  }
  set text(text: string) {
    this.#text = text;
    this.#show(text.length);
  }
  /** Shown while nothing is typed. */
  get hint(): string {
    return this.#hint;
  }
  set hint(hint: string) {
    this.#hint = hint;
    this.#show(0);
  }

  /** Opens the keyboard, as a tap does. */
  type(): void {
    const { text, maxLength, inputType: type } = this;
    const isTyping = (this.#typing = this.game.keyboard.type({
      text,
      maxLength,
      type,
      at: this.bounds(),
      changed: (text, cursor) => {
        const isNew = text !== this.#text;
        this.#text = text;
        this.#show(cursor);
        if (isNew) this.changed.emit(text);
      },
      ended: (isEntered) => {
        this.#typing = undefined;
        this.#cursor.visible = false;
        if (isEntered) this.entered.emit(this.#text);
      },
    }));
    this.#cursor.visible = true;
    this.animate((ms) => this.#typing !== isTyping || this.#blink(ms));
  }
  #shownFor = 0;
  #blink(ms: number): false {
    this.#shownFor += ms;
    this.#cursor.alpha = this.#shownFor % (2 * blink) < blink ? 1 : 0;
    return false;
  }

  protected override resized(): void {
    this.#show(this.#text.length);
  }

  #show(cursor: number): void {
    const shown = this.inputType === 'password' ? '•'.repeat(this.#text.length) : this.#text;
    this.#label.text = shown || this.#hint;
    this.#label.alpha = shown ? 1 : 0.5;
    this.#before.text = shown.slice(0, cursor);
    const { width, height } = this;
    const end = this.#before.end(width - thin);
    // A long text moves on, so that the cursor stays in the field.
    const x = Math.min(0, width - thin - end.x);
    const y = this.#label.look.wrap ? Math.min(0, height - end.y - end.height) : (height - end.height) / 2;
    this.#label.place(x, y, width - thin, height);
    this.#cursor.place(x + end.x, y + end.y + end.height / 2, thin, end.height);
    this.#shownFor = 0;
  }
}
