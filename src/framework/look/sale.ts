import { container, full, type Look, on, type SourceNode, sprite, text, to } from '../../engine/scenes/source.ts';

const wearing = (colour: string) => [
  on('saleBurst', to({ picture: `ui/burst-${colour}` })),
  to({ visible: true }),
  to({ scale: [0, 1] }, 360, 'spring'),
];

/** Tells by how much a sale or a coupon has raised an amount, in `txtPercent`. */
export const saleBadge = (size: number, look: Look = {}): SourceNode =>
  container(
    {
      id: 'saleBadge',
      size: [size, size],
      angle: 10,
      state: 'NONE',
      states: { NONE: to({ visible: false }), DISCOUNT: wearing('red'), COUPON: wearing('green'), DISCOUNT_AND_COUPON: wearing('gold') },
      ...look,
    },
    sprite('ui/burst-red', { id: 'saleBurst', size: full }),
    text('', 'label-burst', { id: 'txtPercent', size: full, margin: size * 0.14, fontSize: size * 0.32 }),
  );
