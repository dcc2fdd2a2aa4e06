/*
 * Lays out the panel of a machine's collection and the single symbol inside it. The panel's states
 * dim the symbols and show the lock, while an item's states turn its symbol from grey to coloured
 * and glowing. The view code looks both up by the ids and state names given here, so the two must
 * change together.
 */
import { button, container, full, holder, on, par, row, scene, sprite, text, to, visible } from '../../../engine/scenes/source.ts';
import { halo } from '../../../framework/look/parts.ts';
import { card, themes } from '../../../framework/look/theme.ts';

/** Where the panel is narrow, its pictures are larger so. */
const twoByTwo = { y: -8, size: ['own', 'own'], columns: 2, scale: 1.4 } as const;
/**
 * Narrow and upright panels are 158 high instead of 96, as two rows of symbols at 1.4 times 38
 * need about 106.
 */
const panel = container(
  {
    id: 'collectionsPanel',
    hidden: true,
    size: [168, 96],
    narrow: { size: [168, 158] },
    upright: { size: [168, 158] },
    fit: 1,
    states: {
      locked: par(visible('lock'), on('items', to({ alpha: 0.35 }))),
      unlocked: par(visible('lock', false), on('items', to({ alpha: 1 }))),
    },
  },
  button(
    'collectionsBtn',
    { size: full },
    card(themes.royal, { edge: 'gold' }),
    text('', 'label-small', { id: 'setTxt', at: 'top', y: 4, size: [156, 34], fontSize: 31 }),
    row({ id: 'items', at: 'bottom', y: -12, gap: 1, size: ['own', 38], narrow: twoByTwo, upright: twoByTwo }),
    sprite('ui/lock', { id: 'lock', y: 14, size: [46, 46], hidden: true }),
  ),
);

/**
 * Shared with `isNew`, so a symbol that has just jumped in looks like any other found one.
 */
const found = [on('itemSymbol', to({ brightness: 1, saturation: 1, alpha: 1 })), on('itemGlow', to({ alpha: 0.7 }))];
const item = container(
  {
    id: 'collectionItem',
    size: [38, 38],
    states: {
      missing: [on('itemSymbol', to({ brightness: 1.1, saturation: 0, alpha: 0.85 })), on('itemGlow', to({ alpha: 0 }))],
      found,
      isNew: [found, to({ scale: [2.2, 1] }, 520, 'spring')],
    },
  },
  halo(46, '#ffe46a', { id: 'itemGlow', alpha: 0 }),
  holder('itemSymbol', { size: [38, 38] }),
);

export default [scene('CollectionsModule/scenePanel@.object', panel), scene('CollectionsModule/sceneItem.object', item)];
