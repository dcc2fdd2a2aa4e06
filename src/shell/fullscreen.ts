import { iface } from '../runtime/inject.ts';
import { Category, logger } from '../runtime/log.ts';
import { Signal } from '../runtime/signal.ts';

const log = logger('Fullscreen', Category.APPLICATION);

/** Only the page can fill the screen. The game asks for it on its canvas, and hears there what has become of it. */
export class Fullscreen {
  readonly changed = new Signal<boolean>();
  #isOn = false;

  constructor(private readonly canvas: EventTarget & { onFullScreenChanged?(isOn: boolean): void }) {
    canvas.onFullScreenChanged = (isOn) => {
      if (isOn === this.#isOn) return;
      this.#isOn = isOn;
      this.changed.emit(isOn);
    };
  }

  get isOn(): boolean {
    return this.#isOn;
  }

  toggleFullScreenMode(): void {
    log.info('toggleFullScreenMode');
    this.canvas.dispatchEvent(new CustomEvent('toggleFullScreen'));
  }
}
export const IFullscreenService = iface<Fullscreen>('IFullscreenService');
