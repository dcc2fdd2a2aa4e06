import type { Item, Layer, Size } from './display.ts';
import { languages, type Language } from './pictures.ts';
import { dimmed } from './splash.ts';

/** Units on a panel of full size. */
const panel = { width: 712, height: 470, margin: 5 };
const gap = 10;
const columns = 3;
const easing = 0.2;

export interface LanguageScreen {
  current: string;
  /** What the player may choose from. */
  supported: readonly string[];
  apply(language: string): void;
  close(): void;
}

/** The player picks a language, and has it when he taps OK. */
export function languagesLayer(screen: LanguageScreen): Layer {
  let chosen: string | undefined;
  /** How far the list has been lifted, and will be. */
  const list = { at: 0, to: 0, from: 0 };

  return (size, sizeOf) => {
    const scale = Math.min((size.height - 2 * panel.margin) / panel.height, (size.width - 2 * panel.margin) / panel.width);
    const [width, height] = [panel.width * scale, panel.height * scale];
    const [x, top, bottom] = [size.width / 2, (size.height - height) / 2, (size.height + height) / 2];
    const scaled = (item: Item, { width, height }: Size): Item => ({ ...item, width: width * scale, height: height * scale });

    const now = chosen ?? screen.current;
    const isNew = now !== screen.current;
    const ok = bottom - 74 * scale;
    const caption = ok - (sizeOf('languages/ok').height / 2 + 5) * scale;
    const window = { top: top + 110 * scale, bottom: caption - sizeOf('languages/caption').height * scale, length: 30 * scale };

    const codes = languages.filter((code) => screen.supported.includes(code));
    const button = { width: width * 0.28, height: (width * 0.28 * sizeOf('languages/en').height) / (sizeOf('languages/en').width || 1) };
    const length = Math.ceil(codes.length / columns) * (button.height + gap) - gap;
    const free = window.bottom - window.top - length;
    const limit = Math.max(0, button.height / 2 - free);
    list.at += (list.to - list.at) * easing;
    const drag = (share: number) => (way: { readonly y: number }, isFirst: boolean) => {
      if (isFirst) list.from = list.to;
      list.to = Math.min(limit, Math.max(0, list.from + way.y * share));
    };

    const choices = codes.map((code: Language, i): Item => ({
      picture: code === now ? `languages/${code}-chosen` : `languages/${code}`,
      x: x + ((i % columns) - (Math.min(codes.length, columns) - 1) / 2) * (button.width + gap),
      y: window.top + (limit ? -list.at : free / 2) + Math.floor(i / columns) * (button.height + gap) + button.height / 2,
      ...button,
      tap: () => (chosen = code),
      ...(limit && { window }),
    }));
    const track = { x: x + width / 2 - 52 * scale, top: top + 110 * scale, length: height - 170 * scale };
    const thumb = sizeOf('languages/thumb').height * scale;
    const scrollbar: Item[] = [
      { picture: 'languages/track', x: track.x, y: track.top, anchor: [0.5, 0], height: track.length },
      {
        picture: 'languages/thumb',
        x: track.x,
        y: track.top + ((track.length - thumb) * list.at) / limit,
        anchor: [0.5, 0],
        height: thumb,
        drag: drag(limit / (track.length - thumb)),
      },
    ];
    return [
      dimmed(size),
      { picture: 'languages/panel', x, y: size.height / 2, width, height },
      { x, y: window.top, anchor: [0.5, 0], width, height: window.bottom - window.top, ...(limit && { drag: drag(-1) }) },
      ...choices,
      ...(limit ? scrollbar : []),
      scaled({ picture: 'languages/title', x, y: top + 54 * scale, anchor: [0.5, 0], isLoose: true }, titleSize(sizeOf('languages/title'))),
      scaled({ picture: 'languages/caption', x, y: caption, anchor: [0.5, 1], isLoose: true }, sizeOf('languages/caption')),
      scaled(
        {
          picture: isNew ? 'languages/ok' : 'languages/ok-disabled',
          x,
          y: ok,
          tap: isNew ? () => screen.apply(now) : undefined,
        },
        sizeOf('languages/ok'),
      ),
      scaled(
        {
          picture: 'languages/close',
          whilePressed: 'languages/close-pressed',
          x: x + width / 2 - 36 * scale,
          y: top + 36 * scale,
          tap: screen.close,
        },
        sizeOf('languages/close'),
      ),
    ];
  };
}

/** As high as there is room above the list, unless it would be too wide. */
function titleSize({ width, height }: Size): Size {
  const scale = Math.min(46 / (height || 1), (panel.width * 0.75) / (width || 1));
  return { width: width * scale, height: height * scale };
}
