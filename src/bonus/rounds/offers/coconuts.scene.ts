import {
  container,
  fill,
  full,
  looks,
  on,
  par,
  scene,
  sound,
  type SourceNode,
  sprite,
  type States,
  text,
  to,
  wait,
} from '../../../engine/scenes/source.ts';
import { captionButton, roundButton } from '../../../framework/look/buttons.ts';
import { coinShower } from '../../../framework/look/particles.ts';
import { cover, floating, halo, rays } from '../../../framework/look/parts.ts';
import { range } from '../../../runtime/numbers.ts';
import { beams, moment } from '../../look/moment.ts';
import { covers, soundState, startPopup, world } from '../../look/parts.ts';
import { stageRoom } from '../look.ts';
import { letters, multiplierTile, offerBoard, thing } from './deal.look.ts';
import { multipliers, things } from './deal.ts';

const assets = 'RoundCoconuts';
const all = range(things);
const numbered = (id: string, count: number, media: (i: number) => string, from = 0) =>
  container({
    id,
    size: [0, 0],
    states: {
      default: to({ alpha: 1 }),
      ...Object.fromEntries(Array.from({ length: count }, (_, i) => [`play${i + from}`, sound(media(i))])),
    },
  });
/** What comes out of a coconut. */
const found = (id: string, look: { readonly x?: number; readonly y?: number }): SourceNode =>
  looks(
    { id, size: [150, 90], ...look },
    Object.fromEntries(
      multipliers.map((multiplier, i) => [`multiplier_${i}`, text(`×${multiplier}`, 'amount', { size: full, fontSize: 74 })]),
    ),
  );
const fists = on(
  'orangutan',
  to({ y: -70, scaleY: 1.08 }, 300),
  to({ y: 26, scaleY: 0.9 }, 110, 'in'),
  to({ y: 0, scaleY: 1 }, 320, 'spring'),
);
const bursts = (id: string, ms = 900) =>
  on(id, to({ alpha: 1 }), to({ scale: [0.2, 1.2], y: [40, -90] }, 360, 'spring'), wait(ms), to({ alpha: 0 }, 200));
const smashes: States = {
  default: [on('mascot_letters', to({ alpha: 0 })), on('nut', to({ alpha: 0 }))],
  idle: [on('mascot_letters', to({ alpha: 1 })), on('nut', to({ alpha: 1 }), to({ scale: [0.2, 1] }, 260, 'spring')), wait(160)],
  smash: [fists, par(on('nut', to({ alpha: 0 })), on('mascot_letters', to({ alpha: 0 })), bursts('found'))],
  resmash: [
    fists,
    par(on('nut', to({ alpha: 0 })), on('mascot_letters', to({ alpha: 0 })), bursts('found_fake', 1000)),
    wait(1000),
    fists,
    bursts('found'),
  ],
};

export default scene(
  `${assets}/scene@.object`,
  container(
    {
      id: 'game',
      states: {
        play_state: par(
          on('item_box', to({ alpha: 1 }, 200)),
          on('tiles', to({ alpha: 1 }, 200)),
          on('mascot_smash', to({ alpha: 1 }, 200)),
        ),
      },
    },
    world(assets),
    ['sound_pickVo', 'show_info', 'sound_smashing', 'sound_win0', 'sound_win1', 'sound_winVo'].map((id) =>
      soundState(
        id,
        {
          sound_pickVo: `${assets}/drum`,
          show_info: 'button',
          sound_smashing: `${assets}/crack`,
          sound_win0: 'win-3',
          sound_win1: 'coins',
          sound_winVo: 'big-win',
        }[id]!,
      ),
    ),
    numbered('sound_roundVo', 4, () => `${assets}/drum`, 1),
    numbered('sound_smashingVo', 4, (i) => `${assets}/grunt-${i}`),
    numbered('sound_swipeVo', 2, (i) => `${assets}/grunt-${i}`),
    numbered('sound_multipliersVo', multipliers.length, (i) => `${assets}/grunt-${i % 4}`),
    container(
      stageRoom,
      // The orangutan's swing hangs from a beam below the multipliers, upright below the panels, too.
      container(
        { margin: [0, 172, 0, 0], upright: { margin: [0, 562, 0, 650] } },
        [-1, 1].map((side) =>
          sprite(`${assets}/cord`, {
            at: 'top',
            x: side * 138,
            y: 8,
            size: [14, 276],
            narrow: { size: [14, 378] },
            upright: { x: side * 150, size: [14, '100%'] },
          }),
        ),
        sprite(`${assets}/shelf`, {
          at: 'top',
          y: 266,
          size: [330, 32],
          narrow: { y: 368 },
          upright: { at: 'bottom', y: -20, size: [360, 34] },
        }),
        sprite(`${assets}/shelf`, { at: 'top', size: [1800, 34] }),
      ),
      container(
        {
          id: 'item_box',
          at: 'bottom',
          y: -6,
          size: [1200, 250],
          alpha: 0,
          upright: { y: -130, size: [690, 520] },
          states: { empty: to({ alpha: 1 }) },
        },
        all.map((i) =>
          thing(i, {
            size: [122, 112],
            x: ((i % 8) - 3.5) * 146,
            y: (i < 8 ? -58 : 62) + Math.abs((i % 8) - 3.5) * -9 + 12,
            upright: { x: ((i % 4) - 1.5) * 166, y: (Math.floor(i / 4) - 1.5) * 128 },
            whole: `${assets}/coconut`,
            broken: `${assets}/halves`,
            smash: `${assets}/pick`,
          }),
        ),
      ),
      // Upright, between the multipliers and the coconuts.
      container(
        { upright: { margin: [0, 320, 0, 650] } },
        container(
          {
            id: 'mascot_smash',
            y: -30,
            size: [360, 300],
            alpha: 0,
            upright: { at: 'bottom', y: 0, scale: 1.6, fit: 0.39 },
            states: smashes,
          },
          halo(520, '#ffd88a', { alpha: 0.5 }),
          sprite(`${assets}/orangutan`, { id: 'orangutan', size: [260, 260], pivot: 'bottom' }),
          sprite(`${assets}/coconut`, { id: 'nut', size: [116, 110], y: 104, alpha: 0 }),
          letters('mascot_letters', 54, { y: 110, alpha: 0 }),
          container({ id: 'found', alpha: 0, y: 60 }, halo(260, '#ffe46a'), found('multipliers', {})),
          container({ id: 'found_fake', alpha: 0, y: 60 }, halo(220, '#ff8a6a'), found('multipliers_fake', {})),
        ),
        container(
          {
            id: 'plank',
            x: 390,
            y: -20,
            size: [250, 104],
            alpha: 0,
            upright: { at: 'top right', x: -40, y: 26 },
            states: { static: to({ alpha: 1 }, 200), hide: to({ alpha: 1 }) },
          },
          sprite('ui/panel-gold', { size: full }),
          text('round_own_nut', 'label-small', { at: 'top', y: 9, size: [222, 28], fontSize: 23 }),
          letters('plank_letters', 56, { y: 14 }),
        ),
        container(
          { x: -400, y: -20, size: [250, 192], upright: { at: 'top left', x: 40, y: 26 } },
          looks(
            { id: 'announcement', at: 'top', size: [250, 104] },
            {
              first: text('round_choose_nut', 'title', { size: [262, 130], fontSize: 38, wrap: true }),
              picks: container(
                {},
                sprite('ui/panel-teal', { size: full }),
                text('round_picks', 'caption', { at: 'top', y: 9, size: [220, 28], fontSize: 23 }),
                text('', 'amount', { id: 'txt_picks_left', y: 14, size: [140, 54], fontSize: 48 }),
              ),
              empty: container({}),
            },
          ),
          text('round_for', 'label-small', { y: 26, size: [240, 28], fontSize: 23 }),
          text('', 'amount', { id: 'txt_totalWin', at: 'bottom', size: [230, 50], fontSize: 42 }),
        ),
      ),
      roundButton('interact_item_0', 'help', {
        colour: 'blue',
        at: 'right',
        x: -14,
        size: 66,
        upright: { at: 'bottom right', x: -14, y: -36 },
        touchable: false,
        states: { up: to({ alpha: 1, brightness: 1 }), hide: to({ alpha: 0 }, 120), disable: to({ brightness: 0.7 }) },
      }),
      offerBoard('#1c1004', '#ffd84a', `${assets}/orangutan`, { margin: [0, 164, 0, 14], upright: { margin: [0, 340, 0, 0] } }),
      container(
        { id: 'tiles', at: 'top', y: 14, size: [1180, 150], alpha: 0, upright: { y: 54, size: [690, 250] } },
        multipliers.map((_, i) =>
          multiplierTile(i, [134, 68], {
            x: ((i % 8) - 3.5) * 144,
            y: i < 8 ? 38 : -38,
            upright: { x: ((i % 4) - 1.5) * 164, y: (1.5 - Math.floor(i / 4)) * 62, scale: 0.86 },
          }),
        ),
      ),
    ),
    container(
      {
        id: 'round',
        alpha: 0,
        acceptTouch: false,
        size: [640, 170],
        states: { default: to({ alpha: 0 }, 200), show: [to({ alpha: 1, scale: [0.2, 1] }, 380, 'spring'), wait(1000)] },
      },
      sprite('ui/ribbon-gold', { size: full }),
      text('round_round', 'title', { x: -90, y: -24, size: [240, 60], fontSize: 50 }),
      text('', 'title', { id: 'txt_round', x: 90, y: -24, size: [90, 60], fontSize: 54 }),
      text('round_picks', 'caption', { x: -60, y: 34, size: [220, 30], fontSize: 24 }),
      text('', 'label', { id: 'txt_picks_round', x: 90, y: 34, size: [80, 40], fontSize: 34 }),
    ),
    container(
      {
        id: 'mascot_final',
        hidden: true,
        acceptTouch: false,
        states: Object.fromEntries(
          [0, 1].map((variant) => [
            `smash${variant}`,
            [
              to({ visible: true }),
              to({ alpha: [0, 1] }, 160),
              on(
                'last_orangutan',
                to({ y: -80, angle: variant ? 8 : -8 }, 420),
                to({ y: 20, angle: 0 }, 110, 'in'),
                to({ y: 0 }, 240, 'spring'),
              ),
              on('final', to({ alpha: 1 }), to({ scale: [0.1, 1] }, 420, 'spring')),
              wait(700),
            ],
          ]),
        ),
      },
      fill('#1c1004', { alpha: 0.7 }),
      rays(1400, '#ffd84a', { alpha: 0.4 }),
      sprite(`${assets}/orangutan`, { id: 'last_orangutan', size: [380, 380], pivot: 'bottom' }),
      container({ id: 'final', y: 190, alpha: 0 }, halo(420, '#ffe46a'), found('final_multipliers', {})),
    ),
    startPopup(
      { assets, title: 'round_coconuts', hint: 'round_coconuts_hint', ground: '#2c1804', tint: '#ffd84a' },
      halo(460, '#ffe46a'),
      sprite(`${assets}/orangutan`, { size: [290, 290], ...floating(8) }),
    ),
    container(
      {
        id: 'end_popup',
        hidden: true,
        states: covers('pop_ups'),
      },
      cover('#1c1004'),
      beams('#ffd84a'),
      coinShower(9),
      looks(
        { id: 'pop_ups', ...moment.page },
        {
          end_finish: container(
            {},
            container(moment.hero, sprite(`${assets}/halves`, { size: [270, 250], stretch: 'fit', ...floating(8) })),
            text('', 'label', { id: 'txt_formula_text', ...moment.subtitle }),
          ),
          end_cash: container(
            {},
            container(moment.hero, sprite('ui/chest-open', { size: [270, 270], ...floating(8) })),
            text('round_well_bargained', 'title', moment.subtitle),
          ),
        },
      ),
      container(
        moment.page,
        text('0', 'amount', { id: 'txt_total_win', ...moment.amount }),
        captionButton('btn_backToGame', 'bonus_continue', moment.button),
      ),
    ),
  ),
);
