import type { Item, Layer, Point, Size } from './display.ts';
import { languages } from './pictures.ts';
import { dimmed } from './splash.ts';

export interface LanguageScreen {
  current: string;
  /** What the player may choose from. */
  supported: readonly string[];
  apply(language: string): void;
  close(): void;
}

/** Units between the panel's frame and its list. */
const padding = { side: 34, top: 56, bottom: 128 };
/** Units around the frame in its picture, for the shadow; and those of its corners, which don't stretch. */
const panel = { margin: 34, border: 84 };
/** Units beside the frame, into which the close button reaches. */
const edge = 28;
const gap = 10;
const easing = 0.2;

/** The player picks a language, and has it when they tap OK. The panel is as large as the choice. */
export function languagesLayer(screen: LanguageScreen): Layer {
  let chosen: string | undefined;
  const scrolling = new Scrolling();

  return (size) => {
    const now = chosen ?? screen.current;
    const isNew = now !== screen.current;
    const codes = screen.supported.flatMap((wanted) => languages.find((code) => code === wanted.toLowerCase()) ?? []);
    const { button, columns, length } = gridFor(codes.length, size);

    const width = Math.min(size.width - 2 * edge, Math.max(440, columns * (button.width + gap) + 2 * padding.side));
    const height = Math.min(size.height - 64, padding.top + length + padding.bottom);
    const [x, top] = [size.width / 2, (size.height - height) / 2 + 12];
    const [right, bottom] = [x + width / 2, top + height];
    const window = { top: top + padding.top, bottom: bottom - padding.bottom, length: 12 };
    const lift = scrolling.next(length - (window.bottom - window.top));

    const choices = codes.map((code, place): Item => ({
      picture: code === now ? `languages/${code}-chosen` : `languages/${code}`,
      becomes: code === now ? `languages/${code}` : `languages/${code}-chosen`,
      x: x + ((place % columns) - (columns - 1) / 2) * (button.width + gap),
      y: window.top + gap + Math.floor(place / columns) * (button.height + gap) + button.height / 2 - lift,
      ...button,
      window,
      tap: () => (chosen = code),
    }));
    const apply = isNew ? () => screen.apply(now) : undefined;
    return [
      dimmed(size),
      {
        picture: 'languages/panel',
        x,
        y: top + height / 2,
        width: width + 2 * panel.margin,
        height: height + 2 * panel.margin,
        border: panel.border,
      },
      ...scrolling.items({ x, width, ...window }),
      ...choices,
      { picture: 'languages/title', x, y: top + 6, isLoose: true },
      { picture: 'languages/caption', x, y: bottom - 108, isLoose: true },
      { picture: isNew ? 'languages/ok' : 'languages/ok-disabled', becomes: 'languages/ok', x, y: bottom - 56, tap: apply },
      { picture: 'languages/close', whilePressed: 'languages/close-pressed', x: right - 10, y: top + 10, tap: screen.close },
    ];
  };
}

/** `length` is that of all rows with the gaps around them. */
function gridFor(count: number, { width, height }: Size) {
  const isUpright = height > width;
  const columns = Math.max(1, isUpright ? (count > 4 ? 2 : 1) : Math.min(3, count));
  const buttonWidth = isUpright ? (columns === 1 ? 250 : 176) : Math.min(200, (width - 2 * edge - 2 * padding.side) / columns - gap);
  const button = { width: buttonWidth, height: buttonWidth * 0.32 };
  return { button, columns, length: Math.ceil(count / columns) * (button.height + gap) + gap };
}

/** A list that is longer than its window follows the finger, and so does the thumb of its bar. */
class Scrolling {
  /** Units by which the list is lifted now, soon, when the finger came down, and at most. */
  #at = 0;
  #to = 0;
  #from = 0;
  #limit = 0;

  /** How far the list is lifted in this frame, when so much of it doesn't fit. */
  next(overhang: number): number {
    this.#limit = overhang > 1 ? overhang : 0;
    this.#to = Math.min(this.#to, this.#limit);
    return (this.#at += (this.#to - this.#at) * easing);
  }

  items({ x, width, top, bottom }: Readonly<Record<'x' | 'width' | 'top' | 'bottom', number>>): Item[] {
    if (!this.#limit) return [];
    const [length, thumb] = [bottom - top, (bottom - top) / 3];
    const bar = { x: x + width / 2 - 26, anchor: [0.5, 0] } as const;
    const y = top + ((length - thumb) * this.#at) / this.#limit;
    return [
      { x, y: top, anchor: [0.5, 0], width, height: length, drag: this.#drag(-1) },
      { ...bar, picture: 'languages/track', y: top, width: 12, height: length, border: 6 },
      { ...bar, picture: 'languages/thumb', y, width: 14, height: thumb, border: 7 },
      { ...bar, y: y - 30, width: 52, height: thumb + 60, drag: this.#drag(this.#limit / (length - thumb)) }, // a finger is wider
    ];
  }

  #drag = (speed: number) => (way: Point, isNew: boolean) => {
    if (isNew) this.#from = this.#to;
    this.#to = Math.min(this.#limit, Math.max(0, this.#from + way.y * speed));
  };
}
