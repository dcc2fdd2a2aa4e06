import {
  apart,
  button,
  type Child,
  column,
  container,
  fill,
  full,
  type Look,
  looks,
  on,
  par,
  row,
  scene,
  sound,
  type SourceNode,
  speaker,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../../engine/scenes/source.ts';
import { captionButton, closeButton, roundButton } from '../../../framework/look/buttons.ts';
import { coinShower } from '../../../framework/look/particles.ts';
import { cover, floating, halo, rays } from '../../../framework/look/parts.ts';
import { range } from '../../../runtime/numbers.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { changingSectors } from '../../look/changing-sectors.ts';
import { beams, moment } from '../../look/moment.ts';
import { covers, soundState, startPopup, wheel } from '../../look/parts.ts';
import { cardSides, turned } from '../wizard-wheel/card.look.ts';

const assets = 'BonusPizza';
const cardCount = 8;

const card = (id: number): SourceNode =>
  button(
    `item_${id}`,
    {
      size: [136, 172],
      touchable: false,
      states: {
        open: [sound(`${assets}/serve`), to({ y: -16, scale: 1.14 }, 140), turned(id), wait(350)],
        /** It goes back to its place, and what it says stays to be read. */
        returned: [visible(`back_${id}`, false), visible(`front_${id}`), to({ y: 0, scale: 0.92, brightness: 0.8 }, 220)],
        left: [turned(id), to({ brightness: 0.45, scale: 0.92 }, 180)],
      },
    },
    cardSides(assets, id, (name) => text(`pizza_${name}`, 'caption', { at: 'bottom', y: -13, size: [106, 28], fontSize: 23 })),
  );

const shownBy = (id: string, ground: string, tint: string, page: Look & { readonly id: string }, ...children: Child[]): SourceNode =>
  container({ id, hidden: true, states: covers(page.id) }, cover(ground), beams(tint), container({ ...moment.page, ...page }, children));

const end = (kind: '' | '_deluxe', page: string): SourceNode =>
  shownBy(
    `end_popup${kind}`,
    kind ? '#2a1402' : '#240808',
    kind ? '#ffd84a' : '#ff8a5a',
    { id: page },
    coinShower(9),
    container(
      moment.hero,
      halo(460, kind ? '#ffe46a' : '#ffb08a'),
      sprite(`${assets}/cook`, { size: [270, 270], ...floating(10) }),
      kind && sprite(`${assets}/crown`, { y: -126, size: [120, 120], angle: 8 }),
    ),
    container(
      moment.ribbon,
      sprite(`ui/ribbon-${kind ? 'gold' : 'red'}`, { size: full }),
      text('pizza_served', 'title', { size: full, margin: [90, 8, 90, 12] }),
    ),
    container({ id: 'coinsContainer', y: 136, size: [60, 60], upright: { y: moment.amount.upright.y } }),
    text('0', 'amount', { id: `txt_totalWin${kind}`, ...moment.amount }),
    captionButton(`btn_backToGame${kind}`, 'bonus_continue', moment.button),
  );

/** The pizza that can be bought, small. */
const purchaseWheel = container(
  { size: [600, 600], x: -270, y: 52, scale: 0.9, narrow: { x: -225, scale: 0.75 }, upright: { x: 0, y: -102, scale: 1.05 } },
  sprite(`${assets}/disc`, { size: full }),
  range(10).map((i) => container({ angle: 36 * i }, text('', 'label', { id: `deluxe_txt_${i}`, y: -218, size: [110, 64], fontSize: 54 }))),
  sprite(`${assets}/rim`, { size: full }),
  sprite(`${assets}/trim`, { size: [180, 180] }),
);

export default scene(
  `${assets}/scene@.object`,
  container(
    {
      id: 'main',
      states: {
        initial: [on('deluxe_light', to({ alpha: 0 })), on('board', to({ alpha: 0 }))],
        game_deluxe: [on('deluxe_light', to({ alpha: 1 })), on('board', to({ alpha: 1 }))],
        transition: par(on('board', to({ alpha: 1 }, 260)), on('wheelMain', to({ scale: [0.2, 1] }, 520, 'spring'))),
        transitionStart_deluxe: par(
          on('deluxe_light', to({ alpha: 1 }, 600)),
          on('wheelMain', to({ scale: 1.08 }, 300), to({ scale: 1 }, 340, 'spring')),
        ),
      },
    },
    sprite(`${assets}/world`, { fit: 'cover', upright: { gone: true } }),
    sprite(`${assets}/world-upright`, { fit: 'cover', gone: true, upright: { gone: false } }),
    container({ id: 'deluxe_light', alpha: 0 }, fill('#7a3c00', { alpha: 0.35 }), rays(1900, '#ffe46a', { alpha: 0.6 })),
    container(
      { id: 'sounds', size: [0, 0] },
      speaker('sound_bg', `${assets}/music`, { loop: true, category: 'music' }),
      soundState('pick_card', `${assets}/card`),
    ),
    container(
      { id: 'board', size: [1270, 680], fit: 1, narrow: { fit: 0.98 }, upright: { size: [700, 1390] } },
      container(
        { x: -318, y: 16, size: [600, 600], upright: { x: 0, y: -342, scale: 0.96 } },
        wheel(
          assets,
          { sectors: 10, radius: 214, fontSize: 52, room: [100, 60], ...changingSectors(assets) },
          sprite(`${assets}/hub`, { size: [150, 150] }),
        ),
      ),
      looks(
        { id: 'phase', x: 320, y: -70, size: [620, 470], upright: { x: 0, y: 262 } },
        {
          cards: container(
            {},
            sprite(`${assets}/cloth`, { size: full }),
            container(
              { at: 'top', y: -38, size: [470, 78] },
              sprite('ui/ribbon-red', { size: full }),
              text('pizza_pick', 'title', { size: full, margin: [64, 6, 64, 12], fontSize: 40 }),
            ),
            column(
              {
                id: 'cards',
                y: 16,
                gap: 8,
                columns: 4,
                size: ['own', 'own'],
                states: {
                  show: apart(50, ...range(cardCount).map((i) => on(`item_${i}`, to({ scale: [0, 1] }, 300, 'spring')))),
                  close: [wait(300), apart(40, ...range(cardCount).map((i) => on(`item_${i}`, turned(i, false))))],
                },
              },
              range(cardCount).map(card),
            ),
          ),
          spins: container(
            {},
            halo(560, '#ffd84a', { alpha: 0.6 }),
            sprite(`${assets}/cook`, { y: -42, size: [270, 270], ...floating(8) }), // behind the button, as behind a counter
            captionButton('btn_spin', 'pizza_spin', {
              y: 130,
              size: [320, 108],
              touchable: false,
              states: { up: to({ brightness: 1 }), dis: to({ brightness: 0.6 }, 100) },
            }),
          ),
        },
      ),
      row(
        { x: 320, y: 236, gap: 14, size: ['own', 'own'], upright: { x: 0, y: 566 } },
        container(
          { size: [150, 104] },
          sprite('ui/panel-teal', { size: full }),
          text('pizza_left', 'caption', { at: 'top', y: 10, size: [124, 28], fontSize: 23 }),
          text('', 'amount', { id: 'txt_picks', y: 14, size: [120, 54], fontSize: 46 }),
        ),
        container(
          {
            id: 'win_board',
            size: [430, 104],
            states: {
              board_multiplier: on('multiplier', to({ alpha: 1 }, 160)),
              board_anim: [on('multiplier', to({ alpha: 1 }, 160)), to({ scale: 1.1 }, 140), to({ scale: 1 }, 280, 'spring')],
            },
          },
          container({ id: 'win_glow_full', alpha: 0, states: { showFullLine: to({ alpha: 0.8 }, 240) } }, halo(560, '#ffe46a')),
          sprite('ui/panel-gold', { size: full }),
          container(
            {
              id: 'board_mark',
              at: 'top right',
              x: 22,
              y: -26,
              size: [78, 78],
              alpha: 0,
              states: {
                showFP: [visible('mark_deluxe', false), to({ alpha: 1, scale: [0, 1] }, 320, 'spring')],
                showFP_deluxe: [visible('mark_deluxe'), to({ alpha: 1, scale: [0, 1] }, 320, 'spring')],
              },
            },
            sprite('ui/burst-red', { size: full }),
            sprite(`${assets}/pizza`, { size: [50, 50] }),
            sprite(`${assets}/crown`, { id: 'mark_deluxe', y: -30, size: [44, 44], hidden: true }),
          ),
          text('pizza_prize', 'label-small', { at: 'top', y: 10, size: [380, 28], fontSize: 23 }),
          text('', 'label', { id: 'total_prize_txt', y: 14, size: [230, 56], fontSize: 50 }),
          container(
            { id: 'multiplier', alpha: 0, at: 'left', x: 14, y: 10, size: [84, 60] },
            text('', 'label', { id: 'multiplier_txt', size: full, fontSize: 40 }),
          ),
        ),
      ),
    ),
    roundButton('info_btn', 'help', {
      colour: 'blue',
      at: 'top left',
      x: 16,
      y: 16,
      size: 66,
      touchable: false,
      states: { up: to({ brightness: 1 }), disable: to({ brightness: 0.55 }) },
    }),
    startPopup(
      { assets, title: 'pizza_title', hint: 'pizza_hint', ground: '#3c0c04', tint: '#ffb04a' },
      sprite(`${assets}/pizza`, { size: [270, 270], ...floating(12) }),
    ),
    end('', 'served'),
    end('_deluxe', 'endDelux_popup'),
    shownBy(
      'delux_popup',
      '#5a0a14',
      '#ffb04a',
      { id: 'offer', size: full, fit: 1, safe: true, upright: { size: [720, 1520] } },
      text('pizza_deluxe', 'shout', { y: -290, size: [700, 100], fontSize: 76, upright: { y: -610, scale: 1.2, size: [560, 100] } }),
      purchaseWheel,
      container(
        { x: 270, y: -60, size: [300, 190], narrow: { x: 235 }, upright: { x: 0, y: 398 } },
        sprite(`${assets}/cook`, { y: 30, size: [290, 290] }), // behind the button, as behind a counter
        sprite(`${assets}/crown`, { y: -106, size: [120, 120], angle: 8 }),
      ),
      container(
        { x: 270, y: 140, size: [320, 96], narrow: { x: 235 }, upright: { x: 0, y: 593, scale: 1.5 } },
        captionButton('btn_buyDeluxe', '', { size: [320, 96], textId: 'purchase_buy_btn', touchable: false }),
        looks(
          { id: 'purchase_btn_type', x: -190, size: [68, 68] },
          { glim_bucks: sprite(`Rewards/${SkuId.GLIM_BUCKS}`, { size: full }), default: container({}) },
        ),
      ),
      text('pizza_deluxe_hint', 'body', {
        x: 270,
        y: 240,
        size: [400, 80],
        wrap: true,
        fontSize: 29,
        narrow: { x: 235 },
        upright: { x: 0, y: -498, scale: 1.4 },
      }),
      container({ id: 'ExtraBenefitsBoxContainer', x: 270, y: 310, size: [300, 70], narrow: { x: 235 }, upright: { x: 0, y: 712 } }),
      closeButton('btn_closeDeluxe', { x: -16, y: 16, size: 66, touchable: false }),
    ),
    shownBy(
      'confirm_popup',
      '#240808',
      '#ff8a5a',
      { id: 'question' },
      container(moment.hero, sprite(`${assets}/pizza`, { size: [240, 240], ...floating(8) })),
      text('pizza_sure', 'title', moment.subtitle),
      text('pizza_sure_hint', 'body', {
        y: 100,
        size: [600, 70],
        wrap: true,
        fontSize: 28,
        upright: { y: 160, scale: 1.5, size: [440, 90] },
      }),
      captionButton('btn_buyAfterAll', 'pizza_buy', {
        at: 'bottom',
        x: 170,
        size: [300, 92],
        touchable: false,
        upright: { x: 0, y: -190, scale: 1.4 },
      }),
      captionButton('btn_closeConfirm', 'pizza_leave', {
        at: 'bottom',
        x: -170,
        size: [300, 92],
        colour: 'red',
        touchable: false,
        upright: { x: 0, y: -30, scale: 1.4 },
      }),
    ),
  ),
);
