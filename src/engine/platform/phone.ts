import type { Disposable } from '../../runtime/signal.ts';
import type { Game } from '../game/game.ts';
import type { Typing } from '../input/keyboard.ts';
import { phoneFiles } from './phone-files.ts';
import { PhoneSpeaker } from './phone-speaker.ts';
import type { Device, Insets, Platform } from './platform.ts';

type Host = NonNullable<typeof __native>;

/** A phone: its host plays the browser, with one canvas as large as the screen. */
export class PhonePlatform implements Platform {
  readonly canvas: HTMLCanvasElement;
  readonly files;
  readonly speaker = new PhoneSpeaker();
  readonly device: Device = {
    getText: async () => (await window.clipboardPaste?.()) ?? '',
    setText: async (text) => window.clipboardCopy?.(text),
    fullscreen: true,
  };

  constructor(private readonly host: Host) {
    this.canvas = host.getGameView()!;
    this.files = phoneFiles(host, this.canvas);
  }

  fit(): Insets {
    return { top: 0, right: 0, bottom: 0, ...this.host.getSafeInsets() };
  }
  onResize(call: () => void): void {
    this.canvas.addEventListener('resize', call);
  }
  onLeave(call: (hasLeft: boolean) => void): void {
    document.addEventListener('pause', () => call(true));
    document.addEventListener('resume', () => call(false));
  }

  listen(game: Game): void {
    const { touches, keyboard } = game;
    const hear = (type: string, tell: (at: { readonly x: number; readonly y: number }, time: number) => void) =>
      this.canvas.addEventListener(type as 'mousedown', ({ clientX, clientY }) =>
        tell({ x: clientX / game.density, y: clientY / game.density }, performance.now()),
      );
    hear('mousedown', (at, time) => touches.down(0, at, time));
    hear('mousemove', (at, time) => touches.move(0, at, time));
    hear('mouseup', (at, time) => touches.up(0, at, time));
    this.host.setBackButtonCallback(() => keyboard.back.emit());
    keyboard.leave = () => this.host.showExitApplicationDialog();
    keyboard.type = (typing) => this.#type(typing, game);
  }

  #endTyping: ((isEntered: boolean) => void) | undefined;
  /** The host has its keyboard, which sends keys. */
  #type(typing: Typing, game: Game): Disposable {
    this.#endTyping?.(false);
    const { keyboard } = game;
    let { text } = typing;
    const set = (changed: string) => {
      text = changed.slice(0, typing.maxLength);
      typing.changed(text, text.length);
    };
    const press = ({ charCode, keyCode }: KeyboardEvent) => {
      if (keyCode === ENTER) end(true);
      else if (keyCode === BACKSPACE) set([...text].slice(0, -1).join(''));
      else if (charCode) set(text + String.fromCharCode(charCode));
    };
    const end = (isEntered: boolean) => {
      if (this.#endTyping !== end) return;
      this.#endTyping = undefined;
      removeEventListener('keydown', press);
      this.host.hideInput();
      keyboard.hidingKeyboard.emit();
      keyboard.covered.emit(0);
      typing.ended(isEntered);
    };
    this.#endTyping = end;
    addEventListener('keydown', press);
    this.host.showInput(typing.type, (height) => {
      if (height === 0) end(false);
      else if (this.#endTyping === end) keyboard.covered.emit(height / game.density);
    });
    keyboard.showingKeyboard.emit();
    set(text);
    return { dispose: () => end(false) };
  }
}

const [BACKSPACE, ENTER] = [8, 13];
