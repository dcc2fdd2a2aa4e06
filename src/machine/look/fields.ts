import {
  type Child,
  container,
  forever,
  full,
  type Look,
  on,
  par,
  row,
  type SourceNode,
  sprite,
  type States,
  type Step,
  to,
} from '../../engine/scenes/source.ts';
import { bulbs } from '../../framework/look/popups.ts';
import type { Field } from '../machine.ts';
import { gap } from '../view/reels-view.ts';
import type { Around } from './parts.ts';

type Box = readonly [width: number, height: number];
/** Units that the reels have on a lying screen, however many there are. */
const area: Box = [782, 414];
const rim = 15; // from the reels to the bulbs on their frame

/** A field of reels. The machine's view puts symbols into `reels`, and what lies over them into `above`. */
const reelField = ({ reels }: Field, index: number, theme: string, amongSymbols: Child): SourceNode => {
  const columns = (part: (reel: number) => SourceNode) =>
    row(
      { gap, size: full },
      Array.from({ length: reels }, (_, reel) => part(reel)),
    );
  const whole = { size: [`${100 / reels}%`, '100%'] } as const;
  return container(
    {
      id: `field_${index}`,
      states: [
        { bright: on('turning', to({ tint: '#ffffff' }, 160)), dim: on('turning', to({ tint: '#8a8494' }, 250)) },
        { closed: to({ alpha: 0.3 }), open: [to({ alpha: 1 }), to({ scale: 1.06 }, 160), to({ scale: 1 }, 260, 'spring')] },
      ],
      state: 'bright',
    },
    container(
      { id: 'turning' },
      container(
        { id: `paper_${index}` },
        columns(() => sprite(`${theme}/reel`, whole)),
      ),
      container({ id: 'reels' }),
      columns(() => sprite(`${theme}/reel-shade`, whole)),
      index === 0 && amongSymbols,
    ),
    columns((reel) =>
      sprite('ui/reel-light', {
        id: `light_${reel}`,
        ...whole,
        alpha: 0,
        states: { on: [to({ alpha: 1 }, 180), forever(to({ alpha: 0.6 }, 220), to({ alpha: 1 }, 220))], off: to({ alpha: 0 }, 160) },
      }),
    ),
    container({ id: 'above' }),
  );
};

/** The reels are golden in free spins. */
const modes = (fields: readonly Field[], regular: Step = [], freeSpins: Step = []): States => {
  const paper = (tint: string) => par(...fields.map((_, i) => on(`paper_${i}`, to({ tint }, 500))));
  return { regular: [regular, paper('#ffffff')], freeSpins: [freeSpins, paper('#fff0b0')] };
};

/** Several fields share the frame: regular spins show the first one, free spins all that turn in them, side by side. */
const shared = (fields: readonly Field[], theme: string, amongSymbols: Child, upright: Box): SourceNode => {
  const narrower = upright[0] / area[0]; // upright, the fields are as many units wide, only smaller
  const shown = fields.flatMap(({ during }, i) => (during === 'spin' ? [] : i));
  const across = Math.ceil(Math.sqrt(shown.length));
  const down = Math.ceil(shown.length / across);
  const together = fields.map((_, i) => {
    const place = shown.indexOf(i);
    const line = Math.floor(place / across);
    const inLine = Math.min(across, shown.length - line * across);
    const [x, y] = [((place % across) + 0.5 - inLine / 2) / across, (line + 0.5 - down / 2) / across];
    return on(
      `seat_${i}`,
      to(place < 0 ? { visible: false } : { visible: true, x: x * area[0], y: y * 1.15 * area[1], scale: 0.94 / across }),
    );
  });
  const alone = fields.map((_, i) => on(`seat_${i}`, to(i ? { visible: false } : { visible: true, x: 0, y: 0, scale: 1 })));
  return container(
    {
      id: 'fields',
      states: modes(fields, alone, together),
      state: 'regular',
      upright: { size: [area[0], upright[1] / narrower], scale: narrower },
    },
    fields.map((field, i) => container({ id: `seat_${i}` }, reelField(field, i, theme, amongSymbols))),
  );
};

/** The reels in their frame. `upright` is their size there. */
export const reelsIn = (
  fields: readonly Field[],
  theme: string,
  { upright, ...look }: Look & { readonly upright: Look & { readonly size: Box } },
  around: readonly Around[],
): SourceNode => {
  const lights = ([width, height]: Box) => bulbs([width + 2 * rim, height + 2 * rim], 45);
  const amongSymbols = around.map(({ symbols }) => symbols);
  return container(
    { size: area, ...look, upright },
    sprite(`${theme}/reel-frame`, { size: full }),
    container({ upright: { gone: true } }, lights(area)),
    container({ gone: true, upright: { gone: false } }, lights(upright.size)),
    fields.length > 1
      ? shared(fields, theme, amongSymbols, upright.size)
      : container({ id: 'fields', states: modes(fields) }, reelField(fields[0]!, 0, theme, amongSymbols)),
    around.map(({ reels }) => reels),
  );
};
