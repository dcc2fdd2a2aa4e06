import { PhoneSpeaker, type Speaker, WebSpeaker } from '../media/speaker.ts';

/** Pixels. */
export interface Insets {
  readonly left: number;
  readonly top: number;
  readonly right: number;
  readonly bottom: number;
}

/** What the game needs of the machine on which it runs. */
export interface Platform {
  readonly canvas: HTMLCanvasElement;
  readonly speaker: Speaker;
  /** Gives the canvas as many pixels as it has on the screen, and answers what a notch or the home bar covers. */
  fit(): Insets;
  /** Called when `fit` would answer something new. */
  onResize(call: () => void): void;
  /** Called when the player leaves the game, and when he comes back. */
  onLeave(call: (hasLeft: boolean) => void): void;
}

/** Screens that are still longer, or nearer to a square, leave a part of the window free. */
const longest = 1600 / 720;
const squarest = 960 / 720;
/** Pixels: pictures aren't drawn any finer. */
const finest = 1440;

/** A page in a browser. */
class WebPlatform implements Platform {
  readonly speaker = new WebSpeaker();

  constructor(readonly canvas: HTMLCanvasElement) {}

  fit(): Insets {
    const { canvas } = this;
    const { innerWidth, innerHeight, devicePixelRatio } = window;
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

  onResize(call: () => void): void {
    addEventListener('resize', call);
    // The window may move to a screen with other pixels, or the player may zoom: each time there is a new ratio to watch.
    const watch = () =>
      matchMedia(`(resolution: ${devicePixelRatio}dppx)`).addEventListener('change', () => (call(), watch()), { once: true });
    watch();
  }

  onLeave(call: (hasLeft: boolean) => void): void {
    document.addEventListener('visibilitychange', () => call(document.hidden));
  }
}

/** The largest part of a window that has the shape of a screen. */
function inShape(width: number, height: number): [width: number, height: number] {
  if (width < height) return inShape(height, width).reverse() as [number, number];
  return [Math.min(width, height * longest), Math.min(height, width / squarest)];
}

/** What the phone's host offers beside the objects that browsers have too. */
interface PhoneHost {
  getSafeInsets(): Partial<Insets>;
}

/** A phone: its host plays the browser, with one canvas as large as the screen. */
class PhonePlatform implements Platform {
  readonly canvas = document.getElementById('gameview') as HTMLCanvasElement;
  readonly speaker = new PhoneSpeaker();

  constructor(private readonly host: PhoneHost) {}

  fit(): Insets {
    return { left: 0, top: 0, right: 0, bottom: 0, ...this.host.getSafeInsets() };
  }
  onResize(call: () => void): void {
    this.canvas.addEventListener('resize', call);
  }
  onLeave(call: (hasLeft: boolean) => void): void {
    document.addEventListener('pause', () => call(true));
    document.addEventListener('resume', () => call(false));
  }
}

/** There only on phones. */
const host = Reflect.get(globalThis, '__native') as PhoneHost | undefined;

export const platformFor = (canvas: HTMLCanvasElement): Platform => (host ? new PhonePlatform(host) : new WebPlatform(canvas));
