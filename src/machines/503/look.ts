import { pads } from '../../bonus/rounds/chains/pond.ts';
import {
  button,
  container,
  forever,
  full,
  holder,
  looks,
  on,
  par,
  row,
  sound,
  type SourceNode,
  speaker,
  sprite,
  text,
  to,
  visibleOnly,
  wait,
} from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { gameArriving } from '../../framework/look/popups.ts';
import { emblem } from '../../machine/kit/jackpots.look.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import type { Look } from '../../machine/look/parts.ts';
import { amount, greatMoment, heaps, ribbon, total } from '../../machine/look/popups.ts';
import { festiveStage } from '../../machine/look/world.ts';
import { flyers, panels, scenes } from './mine.ts';
import { badgeScene, holderOn } from './multiplier-icons.ts';

const gold = '#ffd85a';
const jackpotFaces = panels.map((_, i) => `jackpot_${i}`);
const faces = ['stone', 'coins', 'gold', ...jackpotFaces];
const show = (face: string) => visibleOnly(faces, face);
const breaks = (face: string, theme: string) => [
  sound(`${theme}/pick`),
  on('stone', to({ angle: -9 }, 50), to({ angle: 9 }, 60), to({ angle: 0 }, 50)),
  ...show(face),
  par(on(face, to({ scale: [0.4, 1] }, 340, 'spring')), flare(460), burst(110)),
];
const dims = (face: string) => [...show(face), to({ brightness: 0.5 }, 300)];

/** Upright the board is turned, so that neighbours stay neighbours. */
const stone = (theme: string, i: number): SourceNode => {
  const { along, across } = pads[i]!;
  return button(
    `item_${i}`,
    {
      size: [168, 150],
      x: along * 196,
      y: across * 156,
      upright: { x: across * 214, y: along * 168 },
      states: {
        static_coins: breaks('coins', theme),
        dimm_coins: dims('coins'),
        gold_transition: [...breaks('gold', theme), on('gold', forever(to({ angle: 5 }, 60), to({ angle: -5 }, 60)))],
        gold_win: breaks('gold', theme),
        gold_with_jackpot: [on('gold', to({ angle: 0, scale: 1.3 }, 180), to({ scale: 1 }, 300, 'spring')), flare(500)],
        dimm_gold: dims('gold'),
        ...Object.fromEntries(
          jackpotFaces.flatMap((face) => [
            [`static_${face}`, breaks(face, theme)],
            [`dimm_${face}`, dims(face)],
          ]),
        ),
      },
    },
    flash(gold),
    sprite(`${theme}/stone`, { id: 'stone', size: [136, 136] }),
    sprite('ui/coins-2', { id: 'coins', size: [158, 124], y: -14, hidden: true }),
    container({ id: 'gold', hidden: true }, halo(190, gold), sprite(`${theme}/nugget`, { size: [136, 136] })),
    panels.map((tier, j) =>
      container({ id: `jackpot_${j}`, hidden: true }, halo(200, '#ffffff'), emblem(tier, panels, { size: [136, 136] })),
    ),
    text('', 'amount', { id: 'value', at: 'bottom', y: 2, size: [164, 46], fontSize: 38 }),
    sparks,
    container({ id: `pin_${i}`, size: [10, 10] }),
  );
};

const picks = (theme: string) =>
  row(
    {
      id: 'picks_txt',
      at: 'bottom',
      y: -10,
      size: ['own', 70],
      gap: 14,
      upright: { y: -110, scale: 1.2 },
      states: {
        default: to({ scale: [1.15, 1] }, 240, 'spring'),
        last: forever(to({ scale: 1.1 }, 320), to({ scale: 1 }, 320)),
        completed: [sound('level-up'), to({ scale: 1.25 }, 160), to({ scale: 1 }, 260, 'spring')],
      },
    },
    sprite(`${theme}/pickaxe`, { size: [74, 74] }),
    text('', 'shout', { id: 'count', fontSize: 66 }),
  );

export const look: Look = (theme) => ({
  around: { onField: (field) => holder(holderOn(field)) },
  scenes: {
    [badgeScene]: container(
      {
        states: {
          show: [
            sound('scatter-2'),
            par(to({ scale: [0.3, 1], alpha: [0, 1] }, 360, 'spring'), flare(520), burst(170)),
            wait(420),
            to({ alpha: 0 }, 240),
          ],
        },
      },
      halo(320, '#3c1c08', { alpha: 0.75 }),
      flash(gold),
      rays(270, gold),
      text('', 'shout', { id: 'value', size: [230, 140], fontSize: 118 }),
      sparks,
    ),
    [scenes.board]: container(
      { states: gameArriving('ribbon', 'board', 'picks_txt') },
      festiveStage(theme),
      speaker('sound_bg', `${theme}/music-respins`, { category: 'music' }),
      speaker('sound_double_sparkle', `${theme}/sparkle`),
      speaker('voice_over', `${theme}/call`),
      container(
        { id: 'main', states: { game: to({ alpha: [0.6, 1] }, 260) } },
        container(
          { id: 'game', margin: 16 },
          ribbon('machine_break_stones', { at: 'top', y: -2, size: [620, 78], upright: { y: 90 } }),
          container(
            { id: 'board', y: 16, fit: 1 },
            pads.map((_, i) => stone(theme, i)),
            Array.from({ length: flyers }, (_, k) =>
              container(
                {
                  id: `fly_${k}`,
                  size: [60, 60],
                  alpha: 0,
                  acceptTouch: false,
                  states: { default: to({ alpha: 0 }, 60), fly: to({ alpha: 1 }, 60) },
                },
                halo(110, gold, { alpha: 1 }),
                sprite('fx/glint', { size: [96, 96] }),
              ),
            ),
          ),
          picks(theme),
        ),
      ),
    ),
    [scenes.jackpot]: greatMoment(
      festiveStage(theme),
      heaps(),
      halo(700, gold),
      looks(
        { id: 'tier', y: -120, size: [300, 300] },
        { ...Object.fromEntries(panels.map((tier) => [tier, emblem(tier, panels, { size: full })])), default: container({}) },
      ),
      text('machine_jackpot', 'shout', { y: 70, size: [640, 120], fontSize: 100 }),
      amount({ y: 190, size: [640, 116], fit: 0.92 }, 88),
    ),
    [scenes.win]: total(theme, 'machine_well_done', `${theme}-nugget`),
  },
});
