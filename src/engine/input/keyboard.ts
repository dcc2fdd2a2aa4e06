import { type Disposable, Signal } from '../../runtime/signal.ts';
import type { Rectangle } from '../nodes/values.ts';

/** A text that is being typed. */
export interface Typing {
  readonly text: string;
  readonly maxLength: number;
  readonly type: 'text' | 'password' | 'email' | 'number';
  /** Where the text stands on the screen, so that the device can bring it into view above its keyboard. */
  readonly at: Rectangle;
  changed(text: string, cursor: number): void;
  /** The player has pressed Enter, or has left the text. */
  ended(isEntered: boolean): void;
}

/** The keys of the device, except for what is typed into a field. */
export class Keyboard {
  readonly keyDown = new Signal<KeyboardEvent>();
  readonly keyUp = new Signal<KeyboardEvent>();
  readonly back = new Signal();
  readonly showingKeyboard = new Signal();
  readonly hidingKeyboard = new Signal();
  /** Units of the screen's lower edge that the keyboard on the screen covers now: a popup can move out of its way. */
  readonly covered = new Signal<number>();
  /** Opens the device's keyboard. Set by whoever makes the game. */
  type!: (typing: Typing) => Disposable;
  /** Nobody wants the back key. Phones then ask whether the player means to leave; browsers do nothing. */
  leave = (): void => {};
}
