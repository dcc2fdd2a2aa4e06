import { type Disposable, Signal } from '../../runtime/signal.ts';
import type { Rectangle } from '../nodes/values.ts';

export const inputTypes = ['text', 'password', 'email', 'number'] as const;

/** A text that is being typed. */
export interface Typing {
  readonly text: string;
  readonly maxLength: number;
  readonly cursorPosition: number;
  readonly type: (typeof inputTypes)[number];
  /** Enter then begins a new line. */
  readonly isMultiline: boolean;
  /** Where the text stands on the screen, so that the device can bring it into view above its keyboard. */
  at(): Rectangle;
  changed(text: string, cursor: number): void;
  /** The player has pressed Enter, or has left the text. */
  ended(isEntered: boolean): void;
}

/** The device's side of it. Disposing of it closes the keyboard. */
export interface TextInput extends Disposable {
  /** The game has changed the text or moved the cursor. */
  set(text: string, cursor: number): void;
}

/** The back button of a phone is a key that only goes up. */
export type KeyEvent = Pick<KeyboardEvent, 'key' | 'keyCode'> & Partial<KeyboardEvent>;

/** The keys of the device, except for what is typed into a field. */
export class Keyboard {
  /** A key that one of them answers with false reaches nobody. */
  readonly filters = new Set<(key: KeyEvent) => boolean>();
  readonly keyDown = new Signal<KeyEvent>();
  /** After `keyDown`, for keys that write something. Only browsers tell. */
  readonly keyPress = new Signal<KeyEvent>();
  readonly keyUp = new Signal<KeyEvent>();
  readonly back = new Signal();
  readonly showingKeyboard = new Signal();
  readonly hidingKeyboard = new Signal();
  /** Units of the screen's lower edge that the keyboard on the screen covers now: a popup can move out of its way. */
  readonly covered = new Signal<number>();
  /** For the device: tells of a key, and answers whether anybody may hear of it. */
  tell(what: 'keyDown' | 'keyPress' | 'keyUp', key: KeyEvent): boolean {
    const isAllowed = [...this.filters].every((allows) => allows(key));
    if (isAllowed) this[what].emit(key);
    return isAllowed;
  }
  /** Opens the device's keyboard. Set by whoever makes the game. */
  type!: (typing: Typing) => TextInput;
  /** Nobody wants the back key. Phones then ask whether the player means to leave; browsers do nothing. */
  leave = (): void => {};
}
