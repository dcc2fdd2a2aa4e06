import {
  container,
  forever,
  full,
  looks,
  on,
  par,
  row,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { cellOf, keyOf } from '../../machine/answer.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../../machine/look/light.ts';
import { cellsOf, columnsOf, likeSymbol, type Look } from '../../machine/look/parts.ts';
import { amount, line, mainButton, present } from '../../machine/look/popups.ts';
import type { Machine } from '../../machine/machine.ts';
import { bingoWin, flyingBall, hintOn, itemOn } from './bingo-card.ts';
import { balls, inactive } from './hall.ts';
import { ballTwinkle, scatterTwinkle } from './landings.ts';

const letters = [...'BINGO'];
const part = ['100%', '100%'] as const;

const ballsByIcon = (size: readonly [number, number]) =>
  Object.fromEntries(balls.map((icon, i) => [`icon${icon}`, sprite(`symbols/ball-${i}`, { size })]));

/** One place of the card: its number, and the ball that has covered it. */
const item = (cell: string): SourceNode => {
  const cover = cell === keyOf(inactive) ? 'free-space' : `ball-${cellOf(cell).reel}`;
  return container(
    {
      id: itemOn(cell),
      size: part,
      states: [
        {
          open: on('cover', to({ alpha: 0 })),
          marked: on('cover', to({ alpha: 1, scale: 1 })),
          mark: [on('cover', par(to({ alpha: 1 }, 80), to({ scale: [2.4, 1] }, 340, 'spring'))), on('shine', to({ alpha: [1, 0] }, 260))],
        },
        {
          calm: on('frame', to({ alpha: 0 })),
          anim: on('frame', forever(to({ alpha: 1 }, 420, 'linear'), to({ alpha: 0.25 }, 420, 'linear'))),
        },
      ],
    },
    container(
      { margin: 1.5, upright: { margin: 0.5 } },
      sprite('ui/inset', { size: full }),
      sprite(`symbols/${cover}`, { id: 'cover', size: full, stretch: 'fit', scale: 1, alpha: 0 }),
      text('', 'number', { id: 'number', size: full, margin: 3, upright: { margin: [3, 0, 3, 0] }, fontSize: 21 }),
      looks({ id: 'reward' }, { none: container({}), freeSpins: sprite('ui/star', { at: 'top right', x: 5, y: -5, size: [18, 18] }) }),
      sprite('fx/halo', { id: 'shine', size: ['240%', '240%'], alpha: 0, blend: 'add' }),
      sprite('ui/reel-light', { id: 'frame', size: full, margin: -3, alpha: 0 }),
    ),
  );
};

const cardSize = { size: [184, 270], narrow: { size: [112, 180] }, upright: { size: [360, 132] } } as const;

/** It comes nearer while balls fly to it: from its edge of the screen, or on an upright one upwards from the panel. */
const cardInPlace = (theme: string, machine: Machine): SourceNode =>
  container(
    cardSize,
    container(
      {
        id: 'bingoCardZoom',
        at: 'left',
        size: [0, 0],
        upright: { at: 'bottom' },
        states: { near: to({ scale: 1.8 }, 300, 'spring'), far: to({ scale: 1 }, 240) },
      },
      card(theme, machine),
    ),
  );

const card = (theme: string, machine: Machine): SourceNode =>
  container(
    {
      id: 'bingoCard',
      at: 'left',
      ...cardSize,
      upright: { ...cardSize.upright, at: 'bottom' },
      states: {
        bingo: [sound('win-3'), par([to({ scale: 1.12 }, 180), to({ scale: 1 }, 420, 'spring')], flare(900), burst(170, 700)), wait(200)],
      },
    },
    sprite(`${theme}/panel`, { size: full }),
    row(
      {
        at: 'top',
        size: ['100%', 34],
        margin: [10, 10, 10, 0],
        narrow: { size: ['100%', 20], margin: [6, 8, 6, 0] },
        upright: { gone: true },
      },
      letters.map((letter, i) =>
        container(
          { size: ['20%', '100%'] },
          sprite(`symbols/ball-${i}`, { size: full, stretch: 'fit' }),
          text(letter, 'label', { fontSize: 19 }),
        ),
      ),
    ),
    container(
      { size: full, margin: [10, 46, 10, 42], narrow: { margin: [6, 30, 6, 30] }, upright: { margin: [9, 6, 128, 6] } },
      cellsOf(machine, item, 0, 0),
    ),
    container(
      {
        at: 'bottom',
        y: -9,
        size: ['90%', 30],
        narrow: { size: ['90%', 22], y: -6 },
        upright: { at: 'right', x: -10, y: 14, size: [112, 34] },
      },
      sprite('ui/inset', { size: full }),
      text('', 'amount', { id: 'txt_bingo', size: full, margin: [8, 0, 8, 0], fontSize: 22 }),
    ),
    text('BINGO', 'title', { gone: true, upright: { gone: false, at: 'right', x: -14, y: -26, size: [104, 30] }, fontSize: 26 }),
    flash(),
    sparks,
  );

const highlight = (reel: number): SourceNode =>
  sprite('ui/reel-light', {
    id: `reel_highlight_${reel}`,
    size: full,
    margin: -4,
    alpha: 0,
    states: { default: to({ alpha: 0 }, 160), show: forever(to({ alpha: 1 }, 240, 'linear'), to({ alpha: 0.5 }, 240, 'linear')) },
  });

const missing = (cell: string): SourceNode =>
  container(
    {
      id: hintOn(cell),
      alpha: 0,
      states: { calm: to({ alpha: 0 }, 120), anim: forever(to({ alpha: 1 }, 420, 'linear'), to({ alpha: 0.35 }, 420, 'linear')) },
    },
    glowingFrame('#ffe46a', { margin: -1 }),
    sprite('ui/star', { at: 'top left', x: 2, y: 2, size: [26, 26] }),
  );

const reward = container(
  {
    id: 'freeSpinsReward',
    size: [420, 180],
    hidden: true,
    states: {
      anim: [
        to({ visible: true, alpha: 1 }),
        sound('win-3'),
        to({ scale: [0.3, 1] }, 420, 'spring'),
        wait(900),
        to({ alpha: 0 }, 220),
        to({ visible: false }),
      ],
    },
  },
  rays(620, '#ffe46a', { alpha: 0.8 }),
  text('', 'shout', { id: 'txt_freeSpinsReward', y: -24, size: [300, 130], fontSize: 124 }),
  text('machine_free_spins', 'title', { y: 66, size: [340, 46], fontSize: 38 }),
);

export const look: Look = (theme, machine) => ({
  around: {
    left: cardInPlace(theme, machine),
    symbols: [columnsOf(machine, (reel, place) => container(place, highlight(reel))), cellsOf(machine, missing)],
    reels: reward,
  },
  scenes: {
    [ballTwinkle]: container(
      {
        ...likeSymbol,
        states: Object.fromEntries(
          balls.map((icon) => [`icon${icon}`, [visible('kind'), par(to({ scale: [1.4, 1] }, 300, 'spring'), flare(300), burst(90, 360))]]),
        ),
      },
      container({ id: 'kind', hidden: true }),
      text('', 'label', { id: 'ball', size: [110, 60], fontSize: 46 }),
      flash('#ffffff'),
      sparks,
    ),
    [scatterTwinkle]: container({ states: { show: par(flare(460), burst(150, 460)) } }, glowingFrame('#ffe46a'), flash(), sparks),
    [flyingBall]: container(
      { ...likeSymbol, states: { anim: on('kind', to({ angle: [-200, 0], scale: [0.9, 0.3] }, 600)) } },
      halo(150, '#ffffff', { alpha: 0.5, blend: 'add' }),
      looks({ id: 'kind' }, ballsByIcon([110, 110])),
      text('', 'label', { id: 'number', size: [60, 40], fontSize: 30, states: { anim: to({ alpha: 0 }, 300) } }),
    ),
    [bingoWin]: present(
      theme,
      'machine_bingo',
      mainButton('btn_backToGame'),
      row(
        { y: -96, gap: 4, size: ['own', 'own'] },
        letters.map((letter, i) =>
          container(
            {
              size: [106, 106],
              states: { hop: forever(wait(120 * i), to({ y: -14 }, 200), to({ y: 0 }, 260, 'in'), wait(1200 - 120 * i)) },
              state: 'hop',
            },
            sprite(`symbols/ball-${i}`, { size: full }),
            text(letter, 'label', { size: [60, 60], fontSize: 50 }),
          ),
        ),
      ),
      line('machine_bingo_pays', { at: 'middle', y: -8, fontSize: 34 }),
      amount({ y: 74, size: [520, 100] }, 72),
    ),
  },
});
