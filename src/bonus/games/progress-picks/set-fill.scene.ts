import {
  button,
  container,
  full,
  type Look,
  looks,
  on,
  par,
  repeat,
  row,
  scene,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
} from '../../../engine/scenes/source.ts';
import { risingSparks } from '../../../framework/look/particles.ts';
import { floating, halo } from '../../../framework/look/parts.ts';
import { finale, soundState, startPopup, worldWith } from '../../look/parts.ts';

const assets = 'BonusFireflies';

const lanternPicture = (look: Look): SourceNode => sprite(`${assets}/lantern`, { size: [200, 200], ...look });

/** The last one lights up the whole lantern. */
const light = (setId: number, i: number): SourceNode => {
  const [x, y] = [(i - 1) * 34, i === 1 ? 2 : 32];
  return container(
    {
      id: `light_${setId}_${i}`,
      x,
      y,
      size: [46, 46],
      states: {
        off: on('glow', to({ alpha: 0 })),
        on: on('glow', to({ alpha: 1 })),
        win_1: [on('glow', to({ alpha: 1 }, 140)), to({ scale: 1.6 }, 130), to({ scale: 1 }, 260, 'spring')],
      },
    },
    sprite('fx/halo', { size: [36, 36], tint: '#0a2c3c', alpha: 0.9 }),
    container(
      { id: 'glow', alpha: 0 },
      i === 2 && [halo(420, '#ffd86a', { x: -x, y: -14 - y }), lanternPicture({ x: -x, y: -14 - y })],
      halo(96, '#c8ff6a'),
      sprite('fx/glint', { size: [54, 54] }),
    ),
  );
};

/** Five of them hang from the branches, each at its height. */
const lantern = (setId: number): SourceNode => {
  return container(
    {
      x: (setId - 2) * 212,
      y: setId % 2 ? 36 : -44,
      size: [190, 250],
      narrow: { x: (setId - 2) * 182, scale: 0.9 },
      upright: { x: setId < 3 ? (setId - 1) * 216 : (setId - 3.5) * 250, y: setId < 3 ? -210 : 90, scale: 1.05 },
    },
    container(
      floating(7, 3000 + setId * 370),
      // From above the screen down to the ring.
      sprite(`${assets}/cord`, { y: -586, size: [14, 1000] }),
      halo(330, '#8affc0', { alpha: 0.35 }),
      lanternPicture({ y: -14, brightness: 0.5, saturation: 0.6 }),
      [2, 0, 1].map((i) => light(setId, i)),
      text('', 'amount', {
        id: `multiplier_${setId}`,
        at: 'bottom',
        size: [170, 70],
        fontSize: 60,
        states: {
          win: [to({ scale: 1.25 }, 130), to({ scale: 1 }, 240, 'spring')],
          win_all: [sound('level-up'), repeat(3, to({ scale: 1.5, brightness: 1.4 }, 150), to({ scale: 1, brightness: 1 }, 220))],
          default: to({ scale: 1 }),
        },
      }),
    ),
  );
};

const counter = (caption: SourceNode, value: SourceNode): SourceNode =>
  container(
    { size: [240, 84], upright: { size: [218, 84] } },
    sprite('ui/panel-teal', { size: full }),
    container({ at: 'top', y: 7, size: [210, 28] }, caption),
    container({ y: 12, size: [210, 46] }, value),
  );

export default scene(
  `${assets}/scene@.object`,
  container(
    {},
    worldWith('sound_background', assets),
    soundState('sound_item_fly', `${assets}/fly`),
    soundState('sound_win_item_landing', 'coin'),
    soundState('sound_counter_filled', `${assets}/lands`),
    Array.from({ length: 8 }, (_, i) => soundState(`sound_randomSet_${i}`, `${assets}/chirp-${i}`)),
    risingSparks(),
    container(
      {
        id: 'main',
        states: {
          transition: par(to({ alpha: [0, 1] }, 260), on('lanterns', to({ y: [-560, 0] }, 760, 'spring'))),
          game: to({ alpha: 1 }),
        },
      },
      container({ id: 'lanterns', y: -20 }, [0, 1, 2, 3, 4].map(lantern)),
      button('btn_touch', { size: full, touchable: false }),
      container(
        {
          id: 'point',
          at: 'bottom',
          y: -118,
          size: [130, 130],
          acceptTouch: false,
          upright: { y: -290 },
          states: {
            anim_up: to({ y: [200, 0], scale: [0.3, 1] }, 420, 'spring'),
            static_down: [to({ scale: 0.9 }, 110), to({ scale: 1 }, 200)],
          },
        },
        halo(230, '#c8ff6a', { alpha: 0.7 }),
        sprite(`${assets}/jar`, { size: full }),
      ),
      container(
        {
          id: 'firefly',
          at: 'bottom',
          y: -160,
          size: [90, 90],
          upright: { y: -330 },
          acceptTouch: false,
          states: {
            anim: [to({ alpha: 1 }), to({ scale: [0.2, 1.2] }, 260, 'spring')],
            fly: repeat(3, to({ angle: 16 }, 80), to({ angle: -16 }, 80)),
            default: to({ alpha: 0 }, 80),
          },
          state: 'default',
        },
        halo(150, '#e8ff8a'),
        sprite(`${assets}/firefly`, { size: [70, 70] }),
      ),
      text('climb_touch', 'shout', {
        id: 'txt_touch_anywhere',
        at: 'top',
        y: 8,
        size: [900, 90],
        fontSize: 60,
        upright: { y: 110, size: [680, 120] },
        states: { shine: [to({ brightness: 1.6, scale: 1.06 }, 200), to({ brightness: 1, scale: 1 }, 260)] },
      }),
      row(
        { at: 'bottom', y: -14, gap: 18, size: ['own', 'own'], upright: { y: -80, gap: 8 } },
        counter(
          looks(
            { id: 'average_bet_label' },
            {
              average_bet: text('climb_average_bet', 'caption', { size: full, fontSize: 23 }),
              bet: text('climb_bet', 'caption', { size: full, fontSize: 23 }),
            },
          ),
          text('', 'amount', { id: 'average_bet', size: full, fontSize: 40 }),
        ),
        counter(
          text('climb_left', 'caption', { size: full, fontSize: 23 }),
          text('', 'amount', { id: 'txt_left', size: full, fontSize: 40 }),
        ),
        counter(
          text('climb_total', 'caption', { size: full, fontSize: 23 }),
          text('', 'amount', { id: 'total_multiplier', size: full, fontSize: 40 }),
        ),
      ),
    ),
    startPopup(
      { assets, title: 'climb_fireflies', hint: 'climb_fireflies_start', ground: '#041c28', tint: '#8affc0' },
      halo(460, '#c8ff6a'),
      sprite(`${assets}/jar`, { size: [290, 290], ...floating(8) }),
    ),
    finale({ hero: `${assets}/lantern`, tint: '#8affc0', ribbon: 'blue' }),
  ),
);
