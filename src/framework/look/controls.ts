/** Timers, prices, tabs and tips. `../views/kit-views.ts` has the code that fills them. */

import {
  button,
  type Child,
  column,
  container,
  fill,
  forever,
  full,
  type Look,
  looks,
  on,
  row,
  type SourceNode,
  sprite,
  type States,
  text,
  to,
  visible,
} from '../../engine/scenes/source.ts';
import { type CaptionLook, captionButton } from './buttons.ts';
import { badge } from './parts.ts';
import { card, golden, type Theme } from './theme.ts';

/** States that each show some of the nodes with these ids, and hide the rest of them. */
export function showingOnly(shown: Readonly<Record<string, readonly string[]>>): States {
  const ids = [...new Set(Object.values(shown).flat())];
  return Object.fromEntries(Object.entries(shown).map(([state, some]) => [state, ids.map((id) => visible(id, some.includes(id)))]));
}

/** The time that is left, in `timerTxt`. In the state `urgent` it is red and its clock shakes. */
export const timerChip = (look: Look = {}): SourceNode =>
  container(
    {
      id: 'timerChip',
      size: [220, 46],
      states: {
        calm: [on('timerTxt', to({ tint: '#ffffff' })), on('clock', to({ angle: 0 }))],
        urgent: [
          on('timerTxt', to({ tint: '#ff8a80' })),
          on('clock', forever(to({ angle: 10 }, 140), to({ angle: -10 }, 140), to({ angle: 0 }, 700, 'spring'))),
        ],
      },
      ...look,
    },
    sprite('ui/field', { size: full, margin: [14, 0, 0, 0] }),
    sprite('ui/clock', { id: 'clock', at: 'left', x: -6, size: [58, 58] }),
    text('', 'label', { id: 'timerTxt', size: full, margin: [58, 2, 14, 4], fontSize: 27 }),
  );

/** A text with a line through it, as long as the text is. Small letters are still to be read below it. */
export function crossedOut(words: SourceNode, look: Look = {}): SourceNode {
  const isSmall = words.kind === 'text' && (words.fontSize ?? 0) < 34;
  return container(
    { size: ['own', 'own'], ...look },
    words,
    fill('#ff2a44', { size: ['104%', isSmall ? 2 : 3], alpha: isSmall ? 0.7 : 1, angle: -7 }),
  );
}

/**
 * Buys something: `priceTxt`, which may begin with the picture of a currency. `oldPrice` with `oldPriceTxt` stands above
 * it and `priceTag` with `priceTagTxt` on its corner; both are hidden until code shows them. A `caption` says what the
 * button does, over a smaller price.
 */
export function priceButton(
  id: string,
  {
    colour = 'green',
    size = [240, 76],
    caption,
    indent = 0,
    ...look
  }: Look & Pick<CaptionLook, 'colour' | 'indent'> & { readonly caption?: string } = {},
): SourceNode {
  const below = text('', 'label', { id: 'priceTxt', size: ['100%', 30], fontSize: 26 });
  return container(
    { size, ...look },
    { ...captionButton(id, caption ?? '', { colour, size, indent, ...(caption ? { below } : { textId: 'priceTxt' }) }), size: full },
    crossedOut(text('', 'label', { id: 'oldPriceTxt', fontSize: 27 }), { id: 'oldPrice', at: 'top', y: -38, hidden: true }),
    container(
      { id: 'priceTag', at: 'top right', x: 34, y: -36, size: [74, 74], angle: 12, hidden: true },
      sprite('ui/burst-red', { size: full }),
      text('', 'label-burst', { id: 'priceTagTxt', size: full, margin: 12 }),
    ),
  );
}

/** A balance on a screen that covers the top bar. */
export const purseOf = (coin: string): SourceNode =>
  container(
    {
      at: 'top left',
      x: 24,
      y: 8,
      size: [226, 46],
      safe: true,
      narrow: { x: 14, scale: 0.74 },
      upright: { at: 'top', x: 0, size: [270, 46] },
    },
    sprite('ui/field', { size: full }),
    sprite(coin, { id: 'purseCoin', at: 'left', x: -10, size: [58, 58] }),
    text('', 'number', { id: 'purseTxt', size: full, margin: [52, 2, 12, 4], fontSize: 27 }),
  );
/** The player's coins, for `showPurse`. */
export const purse = purseOf('ui/coin');
/** The same in a part of the screen that keeps out of the notch already. */
export const purseInside: SourceNode = { ...purse, safe: false };

export interface TabLook {
  readonly id: string;
  /** A text, or its key; code writes it through `tabTxt`. */
  readonly caption: string;
  readonly icon?: string;
}

/** One tab, in the state `on` or `off`. Its `tabBadge` is hidden until code shows it. */
export const tab = (theme: Theme, { id, caption, icon }: TabLook, look: Look = {}): SourceNode =>
  button(
    id,
    { size: full, ...look },
    looks({ id: 'tabStates' }, { off: card({ ...theme, light: theme.dark }, { alpha: 0.85 }), on: card(golden) }),
    icon &&
      container(
        { id: 'tabIcon', at: 'left', x: 10, size: [48, 48], upright: { x: 6, size: [42, 42] } },
        sprite(icon, { size: full, stretch: 'fit' }),
      ),
    text(caption, 'label', {
      id: 'tabTxt',
      size: full,
      margin: [icon ? 60 : 12, 4, 12, 6],
      fontSize: 26,
      upright: { margin: [icon ? 52 : 8, 4, 8, 6] },
    }),
    badge('tabBadge', '1', { at: 'top right', x: 6, y: -10, hidden: true }),
  );

/** Tabs that share a row evenly. */
export const tabs = (theme: Theme, all: readonly TabLook[], look: Look = {}): SourceNode =>
  row(
    { id: 'tabs', size: ['100%', 60], gap: 10, ...look },
    all.map((one) => tab(theme, one)),
  );

/** Hangs under a tip, and turns towards what that is about. */
export const tipArrow = ({ dark }: Theme): SourceNode =>
  container({ id: 'arrow', at: 'bottom', y: 24, size: [48, 24] }, sprite('kit/arrow', { tint: dark }), sprite('kit/arrow-edge'));

/** A bubble for `tooltip`, as high as the children that stand in it one below the other, and as wide as the widest where `width` isn't enough. */
export const tip = (theme: Theme, { width = 340, ...look }: Look & { readonly width?: number }, ...children: Child[]): SourceNode =>
  container(
    { size: ['own', 'own'], states: { show: to({ scale: [0.8, 1], alpha: [0, 1] }, 220, 'spring') }, state: 'show', ...look },
    card(theme, { id: 'tooltipBg', edge: 'gold' }),
    tipArrow(theme),
    column({ id: 'tooltipBgHolder', size: ['own', 'own'], minSize: [width - 40, 0], margin: [20, 16, 20, 20], gap: 12 }, children),
  );
