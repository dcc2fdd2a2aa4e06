import { button, container, full, on, par, scene, sound, sprite, text, to, visibleOnly, wait } from '../../../engine/scenes/source.ts';
import { floating, halo } from '../../../framework/look/parts.ts';
import { cellsOf, counter, heading, nods, roundStage } from '../look.ts';

const assets = 'RoundFlowers';
const places = cellsOf({ count: 24, columns: 8, apart: [122, 142], upright: { columns: 4, apart: [156, 136] }, shifted: true });
const kinds = ['rpoints', 'rmultiplier', 'rpicks'];
const tones = ['pink', 'blue', 'gold'];

const flower = (i: number) => {
  const shows = Object.fromEntries(kinds.map((kind) => [kind, visibleOnly(kinds, kind)]));
  const opens = par(on('petals', to({ scale: [0.4, 1.18], angle: [-50, 0] }, 420, 'spring')), on('kind', to({ alpha: 1 }, 160)));
  return button(
    `flower_${i}`,
    {
      size: [112, 122],
      touchable: false,
      ...places[i]!,
      states: { win: [sound(`${assets}/open`), opens], dim: par(opens, to({ brightness: 0.62 }, 240)) },
    },
    sprite(`${assets}/stem`, { size: [60, 70], y: 46 }),
    container(
      { states: { idle: nods(i, 6) }, state: 'idle' },
      sprite(`${assets}/flower-${tones[i % 3]}`, { id: 'petals', size: [100, 100], y: -10, scale: 0.86 }),
    ),
    container(
      { id: 'kind', alpha: 0, size: [64, 64], y: -12, states: shows },
      container({ id: 'rpoints', hidden: true }, halo(110, '#fff6a0', { alpha: 0.4 })),
      container({ id: 'rmultiplier', hidden: true }, sprite(`${assets}/times-two`, { size: full, scale: 1.15 })),
      container({ id: 'rpicks', hidden: true }, sprite(`${assets}/watering-can`, { size: full, scale: 1.1 })),
    ),
    // White: gold would be lost on golden petals.
    text('', 'label', {
      id: `flower_text_${i}`,
      y: -10,
      size: [108, 48],
      fontSize: 36,
      states: Object.fromEntries(
        kinds.flatMap((kind) => [
          [kind, to({ scale: [0.3, 1] }, 300, 'spring')],
          [`dim_${kind}`, to({ scale: 0.85 })],
        ]),
      ),
    }),
  );
};

const worn = (id: string, size: number) =>
  container(
    {
      id,
      size: [size, size],
      states: {
        default: to({ alpha: 0 }),
        ...Object.fromEntries(
          tones.map((tone, i) => [
            `flower_${i}`,
            [on(`${id}_blossom`, to({ picture: `${assets}/flower-${tone}` })), to({ alpha: 1, scale: [0.5, 1] }, 200, 'spring')],
          ]),
        ),
      },
      state: 'default',
    },
    sprite(`${assets}/flower-pink`, { id: `${id}_blossom`, size: full }),
  );

const flying = (i: number) =>
  container(
    { id: `flying_${i}`, size: [60, 60], states: { default: to({ scale: 1 }) } },
    sprite(`${assets}/flower-${tones[i]}`, { size: full }),
  );

export default scene(
  `${assets}/scene@.object`,
  roundStage(
    { assets, opens: ['bed', 'beetle'], hero: `${assets}/beetle`, tint: '#ff9ad8', ribbon: 'gold' },
    heading('round_flowers', { size: [760, 74], upright: { y: 60, size: [680, 100] } }),
    container(
      { id: 'bed', size: [1080, 470], y: 18, fit: 0.98, narrow: { y: 30, scale: 1.18 }, upright: { size: [680, 850], y: -60 } },
      places.map((_, i) => flower(i)),
    ),
    container(
      {
        id: 'beetle',
        at: 'bottom right',
        x: -4,
        y: 6,
        size: [190, 170],
        scale: 0.76, // it leaves the last flower free
        narrow: { scale: 0.7 },
        upright: { at: 'bottom', x: 250, y: -210, scale: 0.86 },
      },
      sprite(`${assets}/beetle`, { size: full, stretch: 'fit', ...floating(6, 1900) }),
      container({ id: 'flower_holder', size: [40, 40], x: -58, y: -60 }),
      container({ x: -58, y: -60, size: [80, 80] }, worn('_bugholder', 96), worn('_bugManFlower', 64)),
    ),
    container(
      { id: 'flower_objects', alpha: 0, acceptTouch: false, states: { default: to({ alpha: 0 }), show: to({ alpha: 1 }) } },
      flying(0),
      flying(1),
    ),
    container(
      {
        id: 'pick_popup',
        hidden: true,
        acceptTouch: false,
        size: [560, 96],
        y: -10,
        states: {
          default: to({ visible: false }),
          show: [
            to({ visible: true }),
            to({ scale: [0.3, 1], alpha: [0, 1] }, 360, 'spring'),
            wait(900),
            to({ alpha: 0 }, 220),
            to({ visible: false }),
          ],
        },
      },
      sprite('ui/ribbon-gold', { size: full }),
      text('round_flowers_pick', 'title', { size: full, margin: [80, 10, 80, 14] }),
    ),
    container(
      { at: 'bottom', y: -14, size: [760, 92], upright: { y: -70, size: [690, 92] } },
      counter({ id: 'txt_picks', caption: 'round_picks', ground: 'teal', x: -250, width: 190, upright: { x: -246 } }),
      counter({ id: 'txt_multiplier', caption: 'round_multiplier', ground: 'pink', x: -40, width: 190, upright: { x: -48 } }),
      counter({ id: 'txt_total', caption: 'round_total', icon: 'ui/coin', x: 216, width: 270, upright: { x: 208 } }),
    ),
  ),
);
