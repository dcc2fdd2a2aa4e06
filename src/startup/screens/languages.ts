/*
 * Draws the dialog in which the player picks a language. The layer is worked out anew for each
 * frame from the screen's size and the pictures' sizes, while the tapped language and the scroll
 * position live on between frames in its closure. A tap on a language just marks it; the OK button
 * hands it to the screen. Buttons that don't fit make the list scroll: `next` has to run before
 * `items` in a frame, since it sets the lift and the limit from which the bar is drawn.
 */
import type { Item, Layer, Point, Size } from './display.ts';
import type { Picture } from './pictures.ts';
import { dimmed } from './splash.ts';

export interface LanguageScreen {
  current: string;
  /**
   * Not drawn here; the list goes along with the analytics event for the opened dialog.
   */
  supported: readonly string[];
  /** Those of them that have a button. */
  offered: readonly string[];
  /**
   * Called with a language other than the current one, since OK does nothing until the choice
   * differs.
   */
  apply(language: string): void;
  close(): void;
}

const box = { edge: 5, ratio: 1.514 };
const [most, gap, fade, easing] = [3, 10, 30, 0.2];

/** The player picks a language, and has it when they tap OK. */
export function languagesLayer(screen: LanguageScreen): Layer {
  // Undefined until the first tap, so that the current language is marked till then.
  let chosen: string | undefined;
  const scrolling = new Scrolling();

  return (size, sizeOf) => {
    const now = chosen ?? screen.current;
    const columns = Math.min(most, screen.offered.length);
    const isNew = now !== screen.current;
    const { width, height, x, top, right, bottom } = buildBorders(size);
    // The first offered button stands for all of them: its shape gives the height of every row.
    const [title, close, button] = [sizeOf('languages/title'), sizeOf('languages/close'), sizeOf(`languages/${screen.offered[0] ?? 'en'}`)];
    // The title takes three quarters of the panel's width, but is at most 50 high. A width of 0
    // counts as 1, which avoids a division by zero.
    const titleHeight = Math.min(50, (0.75 * width * title.height) / (title.width || 1));
    const captionBottom = bottom - 50 - sizeOf('languages/ok').height / 2 - 5;
    const list = { top: top + 25 + titleHeight + 15, bottom: captionBottom - sizeOf('languages/caption').height };
    const buttonWidth = 0.28 * width;
    const buttonHeight = (buttonWidth * button.height) / (button.width || 1);
    // Rows fill from left to right. With 3 columns and buttons 40 high, place 4 is in row 1, and
    // its middle is 50 + 20 = 70 below the top of the list.
    const middleOf = (place: number) => list.top + Math.floor(place / columns) * (buttonHeight + gap) + buttonHeight / 2;
    // Counts from the middle of the last button a whole height down, so half a button's height
    // stays free below it at the end of the list. Zero or less means that all fits.
    const overhang = middleOf(screen.offered.length - 1) + buttonHeight - list.bottom;
    const lift = scrolling.next(overhang);

    // Columns are spread evenly about the middle: three stand at -1, 0 and 1 steps, two at -0.5
    // and 0.5.
    const choices = screen.offered.map((code, place): Item => ({
      picture: code === now ? `languages/${code}-chosen` : `languages/${code}`,
      becomes: code === now ? `languages/${code}` : `languages/${code}-chosen`,
      x: x + ((place % columns) - (columns - 1) / 2) * (buttonWidth + gap),
      y: middleOf(place) - lift,
      width: buttonWidth,
      ...(overhang > 0 && { window: { top: list.top - 15, bottom: list.bottom, length: fade } }),
      tap: () => (chosen = code),
    }));
    const apply = isNew ? () => screen.apply(now) : undefined;
    const [closeX, closeY] = [right - close.width / 2 + 10, top + close.height / 2 - 10];
    return [
      dimmed(size),
      { picture: 'languages/panel', x, y: size.height / 2, width, height },
      ...scrolling.items({ x, width, ...list }, { right: right - 15, top: top + 100, bottom: bottom - 30 }, sizeOf),
      ...choices,
      { picture: 'languages/close', whilePressed: 'languages/close-pressed', x: closeX, y: closeY, tap: screen.close },
      { picture: isNew ? 'languages/ok' : 'languages/ok-disabled', becomes: 'languages/ok', x, y: bottom - 50, tap: apply },
      { picture: 'languages/title', x, y: top + 25, anchor: [0.5, 0], height: titleHeight, isLoose: true },
      { picture: 'languages/caption', x, y: captionBottom, anchor: [0.5, 1], isLoose: true },
    ];
  };
}

/** The largest box of its shape in the middle of the screen. */
function buildBorders(screen: Size) {
  // The tighter side decides. On 1040 by 480 the height allows 470 * 1.514 = 711.6, less than the
  // 1030 of the width; on 480 by 1040 the width allows just 470.
  const width = Math.min((screen.height - 2 * box.edge) * box.ratio, screen.width - 2 * box.edge);
  const height = width / box.ratio;
  const [x, y] = [screen.width / 2, screen.height / 2];
  return { width, height, x, right: x + width / 2, top: y - height / 2, bottom: y + height / 2 };
}

type Measures<Name extends string> = Readonly<Record<Name, number>>;

/** A list that is longer than its window follows the finger, and so does the thumb of its bar. */
class Scrolling {
  /** Units by which the list is lifted now, soon, when the finger came down, and at most. */
  #at = 0;
  #to = 0;
  #from = 0;
  #limit = 0;

  /** How far the list is lifted in this frame, when so much of it doesn't fit. */
  next(overhang: number): number {
    this.#limit = Math.max(0, overhang);
    // If the list comes to fit better, say after the screen has turned, the target moves back into
    // range and the list glides after it.
    this.#to = Math.min(this.#to, this.#limit);
    // Each frame covers a fifth of what is left: towards 100 the list goes to 20, 36, 48.8 and so
    // on.
    return (this.#at += (this.#to - this.#at) * easing);
  }

  items(
    list: Measures<'x' | 'width' | 'top' | 'bottom'>,
    track: Measures<'right' | 'top' | 'bottom'>,
    sizeOf: (bar: Picture) => Size,
  ): Item[] {
    // Without a limit there is nothing to drag, and the divisions by it below would fail.
    if (!this.#limit) return [];
    const length = track.bottom - track.top;
    const [whole, part] = [sizeOf('languages/track'), sizeOf('languages/thumb')];
    const scale = length / (whole.height || 1);
    const [width, thumb] = [whole.width * scale, part.height * scale];
    const bar = { x: track.right - width / 2, anchor: [0.5, 0] } as const;
    // The thumb has the track less its own length to move in. With a track of 300, a thumb of 60
    // and half of the limit reached, it starts 120 below the top.
    const y = track.top + ((length - thumb) * this.#at) / this.#limit;
    const grip = { x: track.right - width - 10, y: y - 30, anchor: [0, 0], width: 100, height: thumb + 60 } as const; // a finger is wider
    // The list follows the finger, hence -1: moving up lifts it. The thumb's speed turns its way
    // into the list's: 240 units of track for a limit of 120 make 0.5.
    return [
      { x: list.x, y: list.top, anchor: [0.5, 0], width: list.width, height: list.bottom - list.top, drag: this.#drag(-1) },
      { ...bar, picture: 'languages/track', y: track.top, height: length },
      { ...bar, picture: 'languages/thumb', y, height: thumb },
      { ...grip, drag: this.#drag(this.#limit / (length - thumb)) },
    ];
  }

  #drag = (speed: number) => (way: Point, isNew: boolean) => {
    // The way is added to where the drag began, not to the last target, so it must be the whole
    // way since then. The start is kept in the object because these handlers are made anew for
    // each frame.
    if (isNew) this.#from = this.#to;
    this.#to = Math.min(this.#limit, Math.max(0, this.#from + way.y * speed));
    return this.#to - this.#from;
  };
}
