/*
 * Lays out a single cart and the track on which the carts stand in a row. The ids and state names
 * are those that carts.ts looks up, so both have to change together.
 */
import { container, full, holder, par, row, scene, sprite, to } from '../../../engine/scenes/source.ts';
import { halo } from '../../../framework/look/parts.ts';

/**
 * The anim state also sets alpha to 1, as a cart that has been through fadeout is left at 0.
 */
const cart = container(
  {
    id: 'item',
    size: [66, 46],
    state: 'static',
    states: {
      static: to({ alpha: 1, y: 0 }),
      fadeout: to({ alpha: 0 }, 240, 'in'),
      anim: par(to({ y: [-10, 0] }, 320, 'spring'), to({ alpha: 1 })),
    },
  },
  halo(84, '#ffe46a', { id: 'activeGlow', y: -8, hidden: true }),
  holder('contentHolder', { at: 'top', y: -7, size: [32, 32] }, holder('cartContent')),
  sprite('ReelCarts/cart', { at: 'bottom', size: [60, 37] }),
);
const carts = container(
  {},
  sprite('ui/progress-track', { at: 'bottom', y: 2, size: ['100%', 10] }),
  row({ id: 'carts', size: full, gap: 124, upright: { gap: 93 } }),
);

export default [
  scene('CartsModule/sceneCart.object', cart),
  scene('CartsModule/Carts_0/scene.object', carts),
  scene('CartsModule/Carts_1/scene.object', carts),
];
