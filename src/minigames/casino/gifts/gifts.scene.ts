import {
  button,
  container,
  forever,
  full,
  on,
  par,
  row,
  scene,
  sound,
  sprite,
  text,
  to,
  visible,
  visibleOnly,
} from '../../../engine/scenes/source.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { floating, halo, rays, withIcon } from '../../../framework/look/parts.ts';
import { card, themes } from '../../../framework/look/theme.ts';
import { range } from '../../../runtime/numbers.ts';
import { dealer, felt, hall, table, tablePurse } from '../look.ts';
import { mostCards, sectors } from './types.ts';

const step = 360 / sectors;
const radius = 230;
const colours = ['red', 'white', 'black'];

const wedge = (i: number) =>
  container(
    {
      id: `wedge_${i}`,
      angle: i * step,
      state: 'red',
      states: Object.fromEntries(colours.map((name) => [name, visibleOnly(colours, name)])),
    },
    colours.map((name) => sprite(`Casino/wedge-${name}`, { id: name, at: 'top', size: [(radius * 200) / 260, radius] })),
    text('', 'label', { id: 'wedgeTxt', at: 'top', y: 58, size: [118, 46], fontSize: 36 }),
  );

const wheel = container(
  { size: [2 * radius + 80, 2 * radius + 80], y: -12, scale: 0.94, narrow: { y: -40, scale: 1.05 }, upright: { y: -120, scale: 1 } },
  rays(1200, '#ffe08a', { alpha: 0.35 }),
  halo(760, '#ffdc8a', {
    id: 'wheelLight',
    state: 'off',
    states: { off: to({ alpha: 0.35 }), on: forever(to({ alpha: 1 }, 260), to({ alpha: 0.5 }, 260)) },
  }),
  sprite('Casino/bowl', { size: full }),
  container({ id: 'wheel', size: [2 * radius, 2 * radius] }, range(sectors).map(wedge)),
  sprite('Casino/chip-red', { size: [104, 104] }),
  sprite('Casino/pointer', { at: 'top', y: -6, size: [70, 66] }),
);

/** What the cards show above their words. */
const fronts = [
  { theme: { ...themes.jungle, light: '#2cb468' }, emblem: sprite('Casino/die-5', { size: [104, 104], angle: -8 }) },
  { theme: themes.royal, emblem: sprite('Casino/chips', { size: [152, 104] }) },
  { theme: themes.ruby, emblem: sprite('ui/star', { size: [116, 116] }) },
  { theme: themes.house, emblem: sprite('Casino/suit-heart', { size: [104, 104] }) },
  { theme: themes.lava, emblem: sprite('Casino/chip-red', { size: [108, 108] }) },
  { theme: themes.ocean, emblem: sprite('Casino/die-2', { size: [104, 104], angle: 8 }) },
];
const giftCard = (i: number) =>
  button(
    `gift_${i}`,
    { size: [216, 302], ...floating(7, 3000, i / 3) },
    halo(400, '#ffe9a0', { id: `shine_${i}`, alpha: 0 }),
    sprite('Casino/card', { size: full }),
    card(fronts[i]!.theme, { edge: 'gold', size: full, margin: 13 }),
    container(
      { at: 'top', y: 30, size: [170, 112], ...floating(4, 2600, i / 3) },
      halo(200, fronts[i]!.theme.glow, { alpha: 0.6 }),
      fronts[i]!.emblem,
    ),
    text('', 'title', { id: `gift_${i}Txt`, size: full, margin: [24, 142, 24, 26], wrap: true, fontSize: 36 }),
    sprite('Casino/card-back', { id: `back_${i}`, size: full, hidden: true }),
  );
const cards = range(mostCards);
const turned = (i: number) => [
  sound('Casino/card'),
  par(...cards.map((other) => on(`back_${other}`, to({ scaleX: [1, 0] }, 160, 'in'), to({ visible: false })))),
  sound('Casino/win'),
  par(
    on(`shine_${i}`, to({ alpha: 1 }, 200)),
    ...cards.filter((other) => other !== i).map((other) => on(`gift_${other}`, to({ alpha: 0.55 }, 240))),
  ),
];

/** What lies on the table beside the button. */
const onTable = [
  sprite('Casino/chips', {
    at: 'bottom right',
    x: -76,
    y: 4,
    size: [122, 84],
    narrow: { y: 50, size: [152, 104] },
    upright: { x: -34, y: 66, size: [152, 104] },
  }),
  sprite('Casino/die-5', { at: 'bottom left', x: 250, y: -2, size: [68, 68], angle: -10, narrow: { y: 46 }, upright: { x: 34, y: 84 } }),
  sprite('Casino/die-2', { at: 'bottom left', x: 326, y: 6, size: [68, 68], angle: 14, narrow: { y: 56 }, upright: { x: 108, y: 70 } }),
];

export default [
  scene(
    'Casino/GiftWheel/scene@.object',
    hall(
      'gift',
      {},
      table(
        dealer({ at: 'bottom left', x: 70, y: -88, upright: { x: 180, y: -51, scale: 0.72 } }),
        felt('green', { at: 'bottom', y: 96, size: [1256, 200], upright: { y: 150, size: [712, 260] } }),
        onTable,
        wheel,
        text('', 'title', {
          id: 'titleTxt',
          at: 'top',
          y: -6,
          size: ['70%', 66],
          fontSize: 46,
          narrow: { y: -74 },
          upright: { y: 130, size: ['96%', 66] },
        }),
        container(
          { at: 'right', x: -16, size: [280, 92], upright: { at: 'middle', x: 0, y: 216 } },
          sprite('ui/field', { size: full }),
          withIcon('ui/coin', 56, text('', 'amount', { id: 'winTxt', size: ['own', 66], fontSize: 52 })),
        ),
        captionButton('btnSpin', 'casino_gift_spin', { at: 'bottom', y: -4, size: [280, 92], upright: { y: 66 } }),
        captionButton('btnCollect', 'kit_collect', { at: 'bottom', y: -4, size: [280, 92], upright: { y: 66 } }),
      ),
      tablePurse,
    ),
  ),
  scene(
    'Casino/GiftCards/scene@.object',
    hall(
      'gift',
      {},
      table(
        dealer({ at: 'bottom left', x: 10, y: -34, scale: 0.9, upright: { x: 130, y: -108, scale: 1.35 } }),
        felt('blue', { at: 'bottom', y: 96, size: [1256, 200], upright: { y: 150, size: [712, 260] } }),
        onTable,
        text('', 'title', { id: 'titleTxt', at: 'top', y: 40, size: ['94%', 76], fontSize: 58, narrow: { y: -38 }, upright: { y: 84 } }),
        container(
          { upright: { at: 'top', y: 184, size: ['100%', 540] } }, // above the dealer's eyes
          row(
            {
              id: 'giftCards',
              size: ['own', 'own'],
              gap: 44,
              fit: 0.88,
              at: 'top',
              y: 144,
              narrow: { y: 52, scale: 1.1 },
              upright: { gap: 14, y: 0, fit: 0.98, flow: 'down', columns: 3 },
              states: {
                open: cards.map((i) => visible(`back_${i}`, false)),
                closed: cards.map((i) => visible(`back_${i}`)),
                ...Object.fromEntries(cards.map((i) => [`chosen_${i}`, turned(i)])),
              },
            },
            cards.map(giftCard),
          ),
        ),
        captionButton('btnCollect', 'casino_gift_go', { at: 'bottom', y: -4, size: [300, 92], upright: { y: 66 } }),
      ),
    ),
  ),
];
