/** What screens around jackpots have in common: golden curtains that open, crowns, jewelled wheels. */

import {
  type Child,
  container,
  fill,
  full,
  type Look,
  looks,
  on,
  par,
  sound,
  type SourceNode,
  sprite,
  text,
  tiles,
  to,
  wait,
} from '../../../engine/scenes/source.ts';
import { halo, rays } from '../../../framework/look/parts.ts';
import { poolTypes } from '../../../machine/progressive-jackpot/api.ts';

type Side = 'left' | 'right';
const side = (name: Side, isGathered: boolean): SourceNode =>
  container(
    {
      id: `${name}Curtain`,
      at: name,
      pivot: name,
      size: [isGathered ? 130 : 330, '100%'],
      narrow: { size: [isGathered ? 70 : 230, '100%'] },
      upright: { size: [116, '100%'] },
    },
    container({ state: 'hangs', states: { hangs: to({ scaleX: name === 'left' ? 1 : -1 }) } }, sprite('Jackpot/curtain', { size: full })),
  );

interface RoyalStage extends Look {
  readonly velvet?: string;
  readonly opens?: readonly string[];
  /** The curtain on this side makes room for what stands there on a lying screen. */
  readonly gathers?: Side;
}

/** A royal box: velvet in its colour behind golden curtains, which open with `show`. Covers the whole screen. */
export function royalStage({ velvet = '#8a0c30', opens = [], gathers, ...look }: RoyalStage, ...children: Child[]): SourceNode {
  const open = (name: Side) => on(`${name}Curtain`, to({ scaleX: [name === gathers ? 6 : 2.4, 1] }, 900, 'out'));
  return container(
    {
      ...look,
      states: {
        show: [
          sound('popup-open'),
          par(
            to({ alpha: [0, 1] }, 200),
            open('left'),
            open('right'),
            ...opens.map((id, i) =>
              on(
                id,
                to({ visible: false }),
                wait(350 + 90 * i),
                to({ visible: true }),
                par(to({ alpha: [0, 1] }, 160), to({ scale: [0.6, 1] }, 380, 'spring')),
              ),
            ),
          ),
        ],
        hide: [sound('popup-close'), to({ alpha: 0 }, 220, 'in')],
      },
    },
    fill('#1c0410'),
    fill(velvet, { alpha: 0.85 }),
    tiles('Jackpot/velvet', { size: full, alpha: 0.1 }),
    rays(1800, '#ffcf5a', { alpha: 0.3, y: -60 }),
    halo(1100, '#ffb03a', { alpha: 0.5, y: -40 }),
    side('left', gathers === 'left'),
    side('right', gathers === 'right'),
    tiles('Jackpot/valance', { at: 'top', size: ['100%', 120] }),
    children,
  );
}

/** A title in letters of gold. */
export const royalTitle = (words: string, look: Look & { readonly fontSize?: number; readonly id?: string }): SourceNode =>
  text(words, 'shout', { fontSize: 70, ...look });

/** In a state for each pool of the progressive jackpot, what `draw` makes of its name. */
export const perPool = (id: string, draw: (name: string) => SourceNode): SourceNode =>
  looks({ id }, Object.fromEntries(poolTypes.map((type) => [type, draw(type.toLowerCase())])));
