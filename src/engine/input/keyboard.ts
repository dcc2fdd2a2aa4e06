import { type Disposable, Signal } from '../../runtime/signal.ts';

/** A text that is being typed. */
export interface Typing {
  readonly text: string;
  readonly maxLength: number;
  readonly type: 'text' | 'password' | 'email' | 'number';
  /** Where the text stands in the page, so that the phone can bring it into view above its keyboard. */
  readonly at: { readonly x: number; readonly y: number; readonly width: number; readonly height: number };
  changed(text: string, cursor: number): void;
  /** The player has pressed Enter, or has left the text. */
  ended(isEntered: boolean): void;
}

/** What phones, remote controls and desktop players press to go back. */
const backKeys = new Set(['Escape', 'GoBack', 'BrowserBack']);

/** The keys of the device, except for what is typed into a field. */
export class Keyboard {
  readonly keyDown = new Signal<KeyboardEvent>();
  readonly keyUp = new Signal<KeyboardEvent>();
  readonly back = new Signal();
  #input: HTMLInputElement | undefined;

  listenTo(page: Window): void {
    page.addEventListener('keyup', (event) => this.keyUp.emit(event));
    page.addEventListener('keydown', (event) => {
      this.keyDown.emit(event);
      if (backKeys.has(event.key) && !event.repeat) this.back.emit();
    });
  }

  /**
   * Opens the phone's keyboard. An input of the page, which nobody sees, takes what is typed: so dictation, suggestions
   * and scripts that need several keys for a letter work as everywhere on the phone.
   */
  type(typing: Typing): Disposable {
    this.#input?.blur();
    const input = (this.#input = document.createElement('input'));
    const { at } = typing;
    Object.assign(input, { type: typing.type === 'password' ? 'password' : 'text', value: typing.text, maxLength: typing.maxLength });
    input.inputMode = typing.type === 'number' ? 'numeric' : typing.type === 'email' ? 'email' : 'text';
    input.style.cssText = `position:fixed;left:${at.x}px;top:${at.y}px;width:${at.width}px;height:${at.height}px;opacity:0;border:0;font-size:16px;pointer-events:none`;
    const tell = () => typing.changed(input.value, input.selectionEnd ?? input.value.length);
    const end = (isEntered: boolean) => {
      if (this.#input !== input) return;
      this.#input = undefined;
      input.remove();
      typing.ended(isEntered);
    };
    input.addEventListener('input', tell);
    input.addEventListener('keyup', (event) => {
      event.stopPropagation();
      tell();
    });
    input.addEventListener('keydown', (event) => {
      event.stopPropagation();
      if (event.key === 'Enter' || event.key === 'Escape') end(event.key === 'Enter');
    });
    input.addEventListener('blur', () => end(false));
    document.body.append(input);
    input.focus();
    tell();
    return { dispose: () => end(false) };
  }
}
