import {
  button,
  container,
  forever,
  full,
  on,
  par,
  sound,
  type SourceNode,
  sprite,
  type States,
  text,
  to,
  visible,
  wait,
} from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { gameArriving } from '../../framework/look/popups.ts';
import { type Look, spark } from '../../machine/look/parts.ts';
import { captionOnRight, mainButton, present, ribbon, spinsOnLeft } from '../../machine/look/popups.ts';
import { worldStage } from '../../machine/look/world.ts';
import { letterCount, levels, scene, starScene, starsPerLevel } from './star-round.ts';

const hues = [70, 160, 230, -25];

/** What a letter does for each level that may be in it: `win_2`, `open_2` at once, `dim_2` when nobody has opened it. */
const letterStates: States = Object.fromEntries(
  levels.flatMap((_, i) => {
    const show = on(`star_${i + 1}`, to({ visible: true }), to({ scale: [0.3, 1] }, 300, 'spring'));
    const empty = on('paper', to({ tint: '#b8c8e0', scale: 0.9 }, 160));
    return [
      [`win_${i + 1}`, [sound('coin'), on('paper', to({ scale: 1.2 }, 110)), par(empty, show), wait(160)]],
      [`open_${i + 1}`, [visible(`star_${i + 1}`), empty]],
      [`dim_${i + 1}`, par(show, to({ alpha: 0.55 }, 300))],
    ];
  }),
);

const letter = (theme: string, item: number): SourceNode =>
  button(
    `item_${item}`,
    {
      size: [168, 150],
      x: -36 + (item % 4) * 178,
      y: -134 + Math.floor(item / 4) * 164,
      narrow: { x: -60 + (item % 4) * 138, scale: 0.78 },
      upright: { x: ((item % 4) - 1.5) * 172, y: 70 + Math.floor(item / 4) * 150 },
      states: letterStates,
    },
    sprite(`${theme}/letter`, {
      id: 'paper',
      size: [160, 160],
      states: { float: [wait((item % 5) * 260), forever(to({ y: -7 }, 900, 'linear'), to({ y: 0 }, 900, 'linear'))] },
      state: 'float',
    }),
    levels.map((_, i) => sprite('ui/star', { id: `star_${i + 1}`, hidden: true, hue: hues[i]!, size: [90, 90], y: 6 })),
  );

/** One of the flights that can be won: what it brings, and the stars that it has. */
const flight = (theme: string, level: number): SourceNode => {
  return container(
    {
      id: `progressive${level}`,
      size: [372, 104],
      x: -408,
      y: -150 + level * 114,
      narrow: { x: -318, scale: 0.8 },
      upright: { x: (level % 2 ? 1 : -1) * 172, y: -210 + Math.floor(level / 2) * 112, scale: 0.9 },
      states: {
        win: [
          sound('win-3'),
          par(on('shine', to({ alpha: [1, 0] }, 1100)), [to({ scale: 1.14 }, 260, 'spring'), wait(500), to({ scale: 1 }, 240)]),
        ],
      },
    },
    sprite(`${theme}/panel`, { size: full }),
    text('', 'shout', { id: 'value', at: 'left', x: 14, y: -8, size: [84, 64], fontSize: 56 }),
    text('machine_free_spins', 'caption', { at: 'bottom left', x: 14, y: -9, size: [164, 24], fontSize: 24 }),
    text('', 'amount', { id: 'multiplier', at: 'left', x: 106, y: -10, size: [74, 56], fontSize: 46 }),
    Array.from({ length: starsPerLevel }, (_, i) =>
      container(
        { at: 'right', x: -14 - (starsPerLevel - 1 - i) * 56, size: [54, 54] },
        sprite('ui/star-empty', { size: full }),
        sprite('ui/star', {
          id: `star${i + 1}`,
          hidden: true,
          size: full,
          hue: hues[level]!,
          states: { on: to({ visible: true }), show: [sound('scatter-2'), to({ visible: true }), to({ scale: [2.2, 1] }, 340, 'spring')] },
        }),
      ),
    ),
    sprite('fx/halo', { id: 'shine', size: ['130%', '220%'], alpha: 0, blend: 'add' }),
  );
};

const round = (theme: string): SourceNode =>
  container(
    { states: gameArriving('ribbon', 'flights', 'letters') },
    worldStage(theme, '#b8d0ff', '#fff0b0'),
    container(
      { id: 'game' },
      ribbon('machine_open_letters', { at: 'middle', y: -282, size: [760, 84], upright: { y: -380, scale: 0.92 } }),
      container(
        { id: 'flights', y: 26 },
        levels.map((_, level) => flight(theme, level)),
      ),
      container(
        { id: 'letters', y: 26 },
        Array.from({ length: letterCount }, (_, item) => letter(theme, item)),
      ),
    ),
  );

/** What the last letter has brought. */
const start = (theme: string): SourceNode =>
  present(
    theme,
    'machine_congratulations',
    mainButton('btn_start'),
    rays(420, '#ffffff', { x: 150, alpha: 0.3 }),
    spinsOnLeft(),
    halo(240, '#ffe46a', { x: 150, y: -40 }),
    text('', 'shout', { id: 'txt_fsMultiplier', x: 150, y: -44, size: [240, 150], fontSize: 130 }),
    captionOnRight('machine_on_all_wins'),
  );

export const look: Look = (theme) => ({
  scenes: {
    [scene]: round(theme),
    [starScene]: spark('#ffe46a', sprite('ui/star', { size: [90, 90] })),
    'slot/popups/freespins/start@.object': start(theme),
  },
});
