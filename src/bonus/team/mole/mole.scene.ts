import {
  type Child,
  container,
  forever,
  full,
  holder,
  type Look,
  on,
  par,
  repeat,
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
import { captionButton } from '../../../framework/look/buttons.ts';
import { coinShower } from '../../../framework/look/particles.ts';
import { asTyped, halo } from '../../../framework/look/parts.ts';
import { card, golden, type Theme } from '../../../framework/look/theme.ts';
import { range } from '../../../runtime/numbers.ts';
import { opening, worldWith } from '../../look/parts.ts';
import { plate } from '../../map.look.ts';
import { gameButtons, seats, shade } from '../look.ts';
import { itemTypes } from './model.ts';

const meadow: Theme = { light: '#5cb83c', dark: '#0e4a3c', accent: '#ff8a1c', glow: '#f4ffa8' };
const levels = range(5);
const gone = to({ visible: false });
const shown = to({ visible: true });

/** Where the mole looks out in each level. */
const holes = [
  [-284, 40],
  [-126, -52],
  [0, 50],
  [126, -52],
  [284, 40],
] as const;

const moleStates = {
  ...Object.fromEntries(holes.map(([x, y], i) => [`appears_${i}`, [to({ x, y: y + 130, visible: true }), to({ y }, 420, 'spring')]])),
  look_left: [to({ angle: -8 }, 260), wait(400), to({ angle: 0 }, 200)],
  look_right: [to({ angle: 8 }, 260), wait(400), to({ angle: 0 }, 200)],
  laugh: [repeat(4, to({ scaleY: 0.94 }, 90), to({ scaleY: 1 }, 90))],
  throws: [to({ angle: -14 }, 260, 'in'), to({ angle: 10 }, 160), wait(300), to({ angle: 0 }, 200)],
  hit: [to({ scaleY: 0.8, scaleX: 1.12 }, 80), to({ scaleY: 1, scaleX: 1 }, 260, 'spring')],
  stunned: [repeat(3, to({ angle: 12 }, 120), to({ angle: -12 }, 120)), to({ angle: 0 }, 120)],
  packs: [repeat(3, to({ scale: 0.96 }, 120), to({ scale: 1 }, 120))],
  escapes: [to({ scale: 1.1 }, 160), to({ scale: 0.2, alpha: 0 }, 340, 'in'), to({ scale: 1, visible: false, alpha: 1 })],
  caught: [
    sound('GardenMole/caught'),
    par(to({ scale: [1, 1.25] }, 300, 'spring')),
    wait(500),
    to({ scale: 0.3 }, 260, 'in'),
    to({ scale: 1, visible: false }),
  ],
};

/** Whoever plays has a button beside it. */
const inGarden = (inRoom: boolean) =>
  ({ size: [750, 340], y: -68, narrow: { x: inRoom ? 0 : -84, fit: 0.7 }, upright: { y: -40, fit: 0.94 } }) as const;
/** Those who watch see it larger, between the factors. */
const closer = (inRoom: boolean): Look => (inRoom ? { y: -43, scale: 1.3, upright: { y: 0, scale: 1 } } : {});
const lawn = (inRoom: boolean) => container(inGarden(inRoom), sprite('GardenMole/hill', { y: 416 }));
const garden = (inRoom: boolean) =>
  container(
    { id: 'garden', ...inGarden(inRoom) },
    container(
      {
        id: 'moles_bg',
        states: Object.fromEntries(
          levels.map((i) => [`mole_bg_${i}`, levels.map((j) => on(`lamp_${j}`, to({ alpha: i === j ? 0.7 : 0 }, 300)))]),
        ),
      },
      holes.map(([x, y], i) => [
        halo(280, '#fff4a0', { id: `lamp_${i}`, x, y: y + 60, alpha: 0 }),
        sprite('GardenMole/hole', { x, y: y + 80, scale: 0.84 }),
      ]),
    ),
    container(
      { id: 'mole', size: [170, 170], pivot: 'bottom', hidden: true, states: moleStates },
      sprite('GardenMole/mole', { size: full }),
    ),
    holes.map(([x, y], i) => [
      sprite('GardenMole/mound', { x, y: y + 80, scale: 0.84 }),
      holder(`aim_pin_${i}`, { x, y: y + 20, size: [10, 10] }),
    ]),
  );

const multiplier = (id: string, textId: string): SourceNode =>
  container(
    {
      id,
      size: [104, 44],
      states: { enable: [on('on', shown), to({ scale: 1.04 }, 200, 'spring')], disable: [on('on', gone), to({ scale: 1 }, 120)] },
    },
    card(meadow),
    container({ id: 'on', hidden: true }, card(golden, { edge: 'gold' })),
    text('', 'label', { id: textId, size: full, margin: [8, 2, 8, 4], fontSize: 28 }),
  );
const ladders = [
  ['mole_caught', 'multiplier_', 'multiplier_txt_', 'top', 'left'],
  ['mole_escaped', 'multiplier_run_away_', 'multiplier_run_away_txt_', 'bottom', 'right'],
] as const;
/** Above the garden, or at both sides of it for those who watch on a screen that lies. */
const multipliers = (inRoom: boolean) =>
  container(
    {
      id: 'multipliers',
      ...(inRoom
        ? { y: -70, size: [1272, 300], narrow: { size: [1236, 300] } }
        : { at: 'top', y: 42, size: [702, 100], narrow: { x: -44, y: 54 } }),
      upright: { at: 'top', y: 166, size: [702, 100], fit: 0.97 },
    },
    ladders.map(([caption, id, textId, above, beside]) =>
      row(
        { at: inRoom ? beside : above, flow: inRoom ? 'down' : 'right', gap: 8, upright: { at: above, flow: 'right' } },
        text(caption, 'label', { size: [inRoom ? 110 : 134, 32], fontSize: 24, upright: { size: [134, 32] } }),
        levels.map((i) => multiplier(`${id}${i}`, `${textId}${i}`)),
      ),
    ),
  );

/** A seat with its reel, from which things fly. */
const seat = (i: number): SourceNode =>
  container(
    {
      id: `player_${i}`,
      size: [176, 150],
      upright: { size: [142, 250] },
      states: {
        default: to({ x: 0 }),
        tomato: [
          on('squashed', to({ visible: true, scale: [0.3, 1], alpha: 1 }, 200, 'spring')),
          repeat(3, to({ x: -6 }, 50), to({ x: 6 }, 50)),
          to({ x: 0 }, 40),
          on('squashed', to({ alpha: 0 }, 500), gone),
        ],
      },
    },
    card(meadow),
    container({ at: 'top', y: 6, size: [86, 74], upright: { y: 16, size: [126, 132] } }, sprite('kit/well', { size: full })),
    container(
      {
        id: `reel_${i}`,
        at: 'top',
        y: 6,
        size: [76, 74],
        upright: { y: 27, scale: 1.5 },
        states: {
          spin: repeat(5, to({ y: [-10, 10], alpha: [0.4, 1] }, 130, 'linear')),
          ...Object.fromEntries(
            itemTypes.map((type) => [
              type,
              [to({ y: 0, alpha: 1 }), ...itemTypes.map((other) => visible(`face_${other}`, other === type))],
            ]),
          ),
        },
      },
      itemTypes.map((type) => sprite(`GardenMole/${type}`, { id: `face_${type}`, size: [68, 68], hidden: true })),
    ),
    holder(`pin_stop_${i}`, { at: 'top', y: 40, size: [10, 10] }),
    sprite('kit/disc', { id: 'photoMask', at: 'bottom left', x: 7, y: -8, size: [42, 42] }),
    holder('photo', { at: 'bottom left', x: 7, y: -8, size: [42, 42], mask: 'photoMask' }, sprite('ui/avatar', { size: full })),
    text('', 'label-small', {
      id: 'name_txt',
      at: 'bottom right',
      x: -8,
      y: -36,
      size: [114, 30],
      fontSize: 25,
      upright: { at: 'bottom', x: 0, y: -54, size: [126, 30] },
      ...asTyped,
    }),
    text('', 'amount', { id: 'win_txt', at: 'bottom right', x: -8, y: -8, size: [114, 28], fontSize: 25, upright: { size: [80, 34] } }),
    row(
      { at: 'top', y: -10, size: ['own', 26], gap: 2 },
      range(3).map((heart) => sprite('GardenMole/heart', { id: `heart_${heart}`, size: [26, 26] })),
    ),
    sprite('GardenMole/splash-red', { id: 'squashed', size: [130, 130], hidden: true }),
  );

const flying = (i: number): Child =>
  container(
    {
      id: `item_anim_${i}`,
      size: [84, 84],
      state: 'default',
      states: {
        default: [gone, on('melon', gone), on('pumpkin', gone), on('splash', gone)],
        melon_fly: [shown, on('melon', shown), to({ angle: [0, 360] }, 300, 'linear')],
        pumpkin_fly: [shown, on('pumpkin', shown), to({ angle: [0, 360] }, 300, 'linear')],
        melon_explosion: [
          on('melon', gone),
          on('splash', to({ visible: true, scale: [0.3, 1.2], alpha: 1 }, 200), to({ alpha: 0 }, 260)),
          gone,
        ],
        pumpkin_explosion: [
          on('pumpkin', gone),
          on('splash', to({ visible: true, scale: [0.3, 1.8], alpha: 1 }, 260), to({ alpha: 0 }, 320)),
          gone,
        ],
      },
    },
    sprite('GardenMole/WATERMELON', { id: 'melon', size: full }),
    sprite('GardenMole/PUMPKIN', { id: 'pumpkin', size: full }),
    sprite('GardenMole/splash-gold', { id: 'splash', size: [128, 128] }),
  );

const effects: Readonly<Record<string, string>> = {
  watermelon_thrown: 'throw',
  watermelon_hits: 'hit',
  squash_low: 'squash',
  squash_high: 'squash',
  player_loses_heart: 'heart',
};

const game = (inRoom: boolean): SourceNode =>
  container(
    { id: 'game', states: { ...opening('garden', 'multipliers'), hide: to({ alpha: 0 }, 260, 'in') } },
    worldWith('bg_sound_0', 'GardenMole', lawn(inRoom)),
    levels.slice(1).map((i) => speaker(`bg_sound_${i}`, `GardenMole/level-${i}`, { loop: true, category: 'music' })),
    Object.entries(effects).map(([id, media]) => speaker(id, `GardenMole/${media}`)),
    shade('#10204c', {
      id: 'thunder_anim',
      alpha: 0,
      states: {
        calm: to({ alpha: 0 }, 400),
        breeze: to({ alpha: 0.14 }, 400),
        storm: to({ alpha: 0.26 }, 400),
        thunder: forever(to({ alpha: 0.36 }, 300), wait(1800), to({ alpha: 0.1 }, 70), to({ alpha: 0.36 }, 120)),
      },
    }),
    container(closer(inRoom), garden(inRoom)),
    shade('#0a1430', {
      id: 'screen_shadow',
      alpha: 0,
      states: { add_shadow: to({ alpha: 0.55 }, 400), remove_shadow: to({ alpha: 0 }, 400), final_shadow: to({ alpha: 0.8 }, 500) },
    }),
    container(
      { safe: true },
      text('mole_title', 'title', { at: 'top', y: -18, size: [520, 52], fontSize: 42, upright: { y: 84, scale: 1.3 } }),
      multipliers(inRoom),
      row({ at: 'top right', gap: 10, size: ['own', 56], upright: { y: 20 } }, gameButtons(inRoom)),
      // Only the machine knows what it is worth.
      !inRoom &&
        container(
          { at: 'top left', y: -6, size: [260, 76], narrow: { x: -8, y: -14, scale: 0.78 }, upright: { at: 'top', y: 292, scale: 1.9 } },
          plate(meadow, 'mole_jackpot', 'txt_jackpot', 32),
        ),
      seats(seat, { gap: 6, y: inRoom ? -2 : 12, upright: { y: inRoom ? -14 : -116, size: ['100%', inRoom ? 300 : 340] } }),
      captionButton('btn_throw', 'mole_throw', {
        at: 'right',
        x: -8,
        y: 30,
        size: [210, 80],
        fontSize: 32,
        narrow: { size: [180, 72] },
        states: { pressed: [to({ scale: [0.9, 1] }, 200, 'spring')] },
        upright: { at: 'bottom', x: 0, y: -14, scale: 1.25 },
      }),
      container(
        {
          id: 'health_tooltip',
          at: 'bottom',
          y: -178,
          size: [560, 40],
          states: { default: to({ alpha: 1 }) },
          upright: { y: inRoom ? -326 : -438 },
        },
        sprite('ui/field', { size: full }),
        text(inRoom ? 'mole_watching' : 'mole_hearts', 'caption', { size: full, margin: [14, 2, 14, 2] }),
      ),
    ),
    range(8).map(flying),
    container(
      {
        id: 'info_tooltip',
        y: 144, // factors, mole and players stay in sight
        size: [1030, 80],
        narrow: { scale: 0.88 },
        upright: { y: -250, size: [640, 196] },
        hidden: true,
        states: { show: [shown, to({ scale: [0.5, 1] }, 320, 'spring'), wait(4200), to({ alpha: 0 }, 200), gone] },
      },
      sprite('ui/panel-purple', { size: full }),
      text('mole_help', 'body', { size: full, margin: [24, 6, 24, 10], wrap: true, fontSize: 25 }),
    ),
    container(
      { id: 'final', states: { won: [on('finalPage', to({ visible: true, scale: [0.4, 1] }, 420, 'spring'))], watched: to({ alpha: 1 }) } },
      container(
        { id: 'finalPage', size: [640, 320], hidden: true },
        coinShower(7),
        halo(700, '#ffe46a', { alpha: 0.7 }),
        text('mole_won', 'shout', { at: 'top', size: ['100%', 110], fontSize: 72 }),
        text('', 'amount', { id: 'final_txt', at: 'bottom', y: -20, size: ['100%', 140], fontSize: 120 }),
      ),
    ),
  );

export default [scene('GardenMole/scene@.object', game(false)), scene('GardenMole/sceneRoom@.object', game(true))];
