import type { Game } from '../game/game.ts';
import type { TextInput, Typing } from '../input/keyboard.ts';
import type { Vector2D } from '../nodes/values.ts';
import type { Device, Insets, Platform } from './platform.ts';
import { screenLock } from './screen-lock.ts';
import { webFiles } from './web-files.ts';
import { WebSpeaker } from './web-speaker.ts';

/** How wide screens may be for their height, lying and upright. What doesn't fit leaves a part of the window free. */
const shapes = [
  [960 / 720, 1600 / 720],
  [720 / 1600, 720 / 1280],
] as const;
/** Pixels: pictures aren't drawn any finer. */
const finest = 1440;
/** What remote controls and desktop players press to go back. */
const backKeys = new Set(['Escape', 'GoBack', 'BrowserBack']);

/** When the keyboard covers more or less: browsers also scroll, to show the field above it. */
const viewportChanges = ['resize', 'scroll'];
/** So long a keyboard takes to leave the screen. */
const keyboardMs = 500;

type PageEvents = WindowEventMap & DocumentEventMap;

declare global {
  /** A page says so where the browser doesn't tell that the game is installed. */
  var forcedPWA: boolean | undefined;
}

/** A page in a browser. */
export class WebPlatform implements Platform {
  readonly files = webFiles;
  readonly speaker = new WebSpeaker();
  readonly device: Device = {
    getText: async () => navigator.clipboard.readText(),
    setText: async (text) => navigator.clipboard.writeText(text),
    get fullscreen() {
      return Boolean(document.fullscreenElement);
    },
    set fullscreen(isWanted) {
      if (isWanted === this.fullscreen || !document.fullscreenEnabled) return;
      const change = isWanted ? document.documentElement.requestFullscreen() : document.exitFullscreen();
      change.catch(() => {}); // allowed only right after a tap; `fullscreen` tells how it went
    },
    keepScreenOn: screenLock(),
    // Some browsers would have to ask the player first. There the event never comes, as on a device that can't measure.
    onTilt(call) {
      const tell = ({ beta, gamma }: DeviceOrientationEvent) => {
        if (beta !== null && gamma !== null) call(downOf(beta, gamma));
      };
      addEventListener('deviceorientation', tell);
      return { dispose: () => removeEventListener('deviceorientation', tell) };
    },
  };

  constructor(readonly canvas: HTMLCanvasElement) {}

  fit(): Insets {
    const { canvas } = this;
    const { innerWidth, devicePixelRatio } = window;
    const innerHeight = this.#heightWithoutKeyboard();
    const [width, height] = inShape(innerWidth, innerHeight);
    const ratio = Math.min(devicePixelRatio, finest / Math.min(width, height));
    canvas.width = Math.round(width * ratio);
    canvas.height = Math.round(height * ratio);
    const [left, top] = [(innerWidth - width) / 2, (innerHeight - height) / 2];
    Object.assign(canvas.style, { position: 'fixed', left: `${left}px`, top: `${top}px`, width: `${width}px`, height: `${height}px` });
    const covered = (side: string, free: number) => {
      canvas.style.setProperty('--inset', `env(safe-area-inset-${side}, 0px)`);
      return Math.max(0, parseFloat(getComputedStyle(canvas).getPropertyValue('--inset')) - free) * ratio;
    };
    return { left: covered('left', left), top: covered('top', top), right: covered('right', left), bottom: covered('bottom', top) };
  }

  #window = { width: 0, height: 0 };
  /** In some browsers the keyboard makes the window lower. The game stays as it is then, and hears what is `covered`. */
  #heightWithoutKeyboard(): number {
    const { innerWidth: width, innerHeight: height } = window;
    if (!this.#input || width !== this.#window.width || height > this.#window.height) this.#window = { width, height };
    return this.#window.height;
  }

  readonly isPWA =
    globalThis.forcedPWA === true ||
    ['standalone', 'fullscreen'].some((mode) => globalThis.matchMedia?.(`(display-mode: ${mode})`).matches);

  readonly #listening = new AbortController();
  #on<K extends keyof PageEvents>(target: EventTarget, type: K, listener: (event: PageEvents[K]) => void): void {
    target.addEventListener(type, listener as EventListener, { signal: this.#listening.signal, passive: false });
  }
  dispose(): void {
    this.#listening.abort();
    this.#input?.blur();
  }

  #resized = (): void => {};
  onResize(call: () => void): void {
    this.#resized = call;
    this.#on(window, 'resize', call);
    // The window may move to a screen with other pixels, or the player may zoom: each time there is a new ratio to watch.
    const watch = () =>
      matchMedia(`(resolution: ${devicePixelRatio}dppx)`).addEventListener('change', () => (call(), watch()), {
        once: true,
        signal: this.#listening.signal,
      });
    watch();
  }

  onLeave(call: (hasLeft: boolean) => void): void {
    this.#on(document, 'visibilitychange', () => call(document.hidden));
  }

  listen(game: Game): void {
    this.#listenToTouches(game);
    const { keyboard } = game;
    this.#on(window, 'keypress', (event) => event.target === this.#input || keyboard.tell('keyPress', event));
    this.#on(window, 'keyup', (event) => keyboard.tell('keyUp', event));
    this.#on(window, 'keydown', (event) => {
      if (!keyboard.tell('keyDown', event)) return;
      if (backKeys.has(event.key) && !event.repeat) keyboard.back.emit();
    });
    keyboard.type = (typing) => this.#type(typing, game);
  }

  #listenToTouches({ touches, screen }: Game): void {
    const { canvas } = this;
    const at = ({ clientX, clientY }: MouseEvent) => {
      const { left, top, width, height } = canvas.getBoundingClientRect();
      return { x: ((clientX - left) / width) * screen.width, y: ((clientY - top) / height) * screen.height };
    };
    canvas.style.touchAction = 'none';
    // Whoever holds a button means the button. Phones would select something there, or offer to copy it.
    for (const offer of ['user-select', '-webkit-user-select', '-webkit-touch-callout']) canvas.style.setProperty(offer, 'none');
    this.#on(canvas, 'pointerdown', (event) => {
      if (event.button !== 0) return;
      canvas.setPointerCapture(event.pointerId);
      touches.down(event.pointerId, at(event), event.timeStamp);
    });
    this.#on(canvas, 'pointermove', (event) => {
      touches.move(event.pointerId, at(event), event.timeStamp);
      if (event.pointerType === 'mouse') canvas.style.cursor = touches.hover(at(event));
    });
    this.#on(canvas, 'pointerup', (event) => touches.up(event.pointerId, at(event), event.timeStamp));
    // After a tap, browsers press a mouse there as well, which would take the focus from the field that it has opened.
    this.#on(canvas, 'mousedown', (event) => this.#input && event.preventDefault());
    this.#on(canvas, 'pointercancel', (event) => touches.cancel(event.pointerId));
    this.#on(canvas, 'contextmenu', (event) => event.preventDefault());
    this.#on(canvas, 'wheel', (event) => {
      event.preventDefault();
      const unit = event.deltaMode === event.DOM_DELTA_PIXEL ? 1 : 40;
      touches.wheel(at(event), { x: event.deltaX * unit, y: event.deltaY * unit });
    });
  }

  #input: HTMLElement | undefined;
  /**
   * An input of the page, which nobody sees, takes what is typed: so dictation, suggestions and scripts that need several
   * keys for a letter work as everywhere on the device.
   */
  #type(typing: Typing, { screen, keyboard, resized }: Game): TextInput {
    this.#input?.blur();
    const input = (this.#input = document.createElement(typing.isMultiline ? 'textarea' : 'input')) as HTMLInputElement;
    if (typing.type === 'password') input.setAttribute('type', 'password');
    input.maxLength = typing.maxLength;
    const set = (text: string, cursor: number) => {
      if (input.value !== text) input.value = text;
      input.setSelectionRange(cursor, cursor);
    };
    input.inputMode = typing.type === 'number' ? 'numeric' : typing.type === 'email' ? 'email' : 'text';
    const pixels = () => this.canvas.getBoundingClientRect().width / screen.width;
    const place = () => {
      const [{ left, top }, at, scale] = [this.canvas.getBoundingClientRect(), typing.at(), pixels()];
      input.style.cssText = `position:fixed;left:${left + at.x * scale}px;top:${top + at.y * scale}px;width:${at.width * scale}px;height:${at.height * scale}px;opacity:0;border:0;font-size:16px;pointer-events:none`;
    };
    place();
    const following = resized.add(place); // the device may be turned meanwhile
    const tell = () => typing.changed(input.value, input.selectionEnd ?? input.value.length);
    const cover = () =>
      keyboard.covered.emit(
        Math.max(0, this.canvas.getBoundingClientRect().bottom - visualViewport!.offsetTop - visualViewport!.height) / pixels(),
      );
    const end = (isEntered: boolean) => {
      if (this.#input !== input) return;
      this.#input = undefined;
      input.remove();
      scrollTo(0, scrolled);
      following.dispose();
      for (const type of viewportChanges) visualViewport?.removeEventListener(type, cover);
      if (innerHeight !== this.#window.height) setTimeout(() => this.#listening.signal.aborted || this.#resized(), keyboardMs);
      keyboard.hidingKeyboard.emit();
      keyboard.covered.emit(0);
      typing.ended(isEntered);
    };
    input.addEventListener('input', tell);
    input.addEventListener('keyup', (event) => {
      event.stopPropagation();
      tell();
    });
    input.addEventListener('keydown', (event) => {
      event.stopPropagation();
      if (endsTyping(event, typing.isMultiline)) end(event.key === 'Enter');
    });
    input.addEventListener('blur', () => end(false));
    const scrolled = scrollY; // browsers move the page to show the field, and not all of them move it back
    document.body.append(input);
    window.focus(); // in a frame of another page, Safari sends the keys there otherwise
    input.focus();
    set(typing.text, typing.cursorPosition);
    for (const type of viewportChanges) visualViewport?.addEventListener(type, cover);
    keyboard.showingKeyboard.emit();
    tell();
    return { set, dispose: () => end(false) };
  }
}

/** While a letter is put together from several keys, as in Japanese, Enter and Escape only choose it. Safari then tells by the 229. */
export const endsTyping = ({ key, keyCode, isComposing }: KeyPress, isMultiline: boolean): boolean =>
  !isComposing && keyCode !== 229 && (key === 'Escape' || (key === 'Enter' && !isMultiline));
type KeyPress = Pick<KeyboardEvent, 'key' | 'keyCode' | 'isComposing'>;

/** The share of the earth's pull across and along a device, from its angles in degrees. The angles jump when a device on its long side passes the upright; the shares don't. */
export function downOf(beta: number, gamma: number): Vector2D {
  const [back, aside] = [(beta * Math.PI) / 180, (gamma * Math.PI) / 180];
  return { x: Math.cos(back) * Math.sin(aside), y: Math.sin(back) };
}

/** The largest part of a window that has the shape of a screen. */
function inShape(width: number, height: number): readonly [width: number, height: number] {
  const [lying, upright] = shapes.map(([least, most]) => [Math.min(width, height * most), Math.min(height, width / least)] as const);
  return lying![0] * lying![1] >= upright![0] * upright![1] ? lying! : upright!;
}
