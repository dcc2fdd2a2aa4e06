import {
  button,
  column,
  container,
  forever,
  full,
  on,
  par,
  repeat,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { gameArriving } from '../../framework/look/popups.ts';
import { emblem } from '../../machine/kit/jackpots.look.ts';
import { tiersOf } from '../../machine/kit/jackpots.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { likeSymbol, type Look } from '../../machine/look/parts.ts';
import { line, passing, ribbon, total } from '../../machine/look/popups.ts';
import { worldStage } from '../../machine/look/world.ts';
import { coreScenes } from '../../machine/presentation.ts';
import { range } from '../../runtime/numbers.ts';
import { coinsScene, itemCount, multiplierItem, type PairName, scene, WinTypeCoins, WinTypeFreeSpin } from './tiger-pick.ts';

const pairs: Readonly<Record<PairName, string>> = { double: 'DOUBLE!', triple: 'TRIPLE!', '5X': '5 ×' };
const pairSign = (look: object): SourceNode =>
  container(
    {
      id: 'multiplier',
      size: [300, 90],
      hidden: true,
      ...look,
      states: Object.fromEntries(
        Object.keys(pairs).map((pair) => [
          pair,
          [
            ...Object.keys(pairs).map((each) => visible(`pair_${each}`, each === pair)),
            sound('win-3'),
            to({ visible: true, scale: [2.4, 1] }, 420, 'spring'),
            wait(350),
          ],
        ]),
      ),
    },
    halo(340, '#ff8a3a', { alpha: 0.8 }),
    Object.entries(pairs).map(([pair, words]) => text(words, 'shout', { id: `pair_${pair}`, size: [300, 90], fontSize: 78, hidden: true })),
  );

/** Ferns part, and what has lain behind them comes out. */
function hidingPlace(theme: string, id: number, tiers: readonly string[]): SourceNode {
  const faces: Readonly<Record<string, SourceNode>> = {
    [WinTypeFreeSpin]: sprite(`symbols/${theme}-scatter`, { id: `face_${WinTypeFreeSpin}`, size: [120, 120], y: -26, hidden: true }),
    [WinTypeCoins]: sprite('ui/coins-2', { id: `face_${WinTypeCoins}`, size: [136, 110], hidden: true }),
    [multiplierItem]: sprite('ui/burst-red', { id: `face_${multiplierItem}`, size: [134, 134], hidden: true }),
    ...Object.fromEntries(tiers.map((tier) => [tier, emblem(tier, tiers, { id: `face_${tier}`, hidden: true })])),
  };
  const types = Object.keys(faces);
  const reveal = (type: string) => [on('value', to({ alpha: 1 })), visible(`face_${type}`)];
  const apart = (ms: number) =>
    par(
      on('left', par(to({ x: -70, angle: -50 }, ms), to({ alpha: 0 }, ms, 'in'))),
      on('right', par(to({ x: 70, angle: 50 }, ms), to({ alpha: 0 }, ms, 'in'))),
    );
  return button(
    `item_${id}`,
    {
      size: [158, 142],
      states: Object.fromEntries([
        ...types.flatMap((type) => [
          [
            `open_${type.toLowerCase()}`,
            [
              sound('coins'),
              reveal(type),
              par(apart(320), on(`face_${type}`, to({ scale: [0.3, 1] }, 360, 'spring')), flare(400)),
              wait(250),
            ],
          ],
          [`static_${type.toLowerCase()}`, [reveal(type), apart(0)]],
          [`dim_${type.toLowerCase()}`, [reveal(type), apart(0), to({ tint: '#6a6480', scale: 0.86 })]],
        ]),
        ['win', [sound('win-2'), repeat(2, to({ scale: 1.22 }, 180), to({ scale: 1.04 }, 180))]],
      ]),
    },
    halo(180, '#fff0b0', { alpha: 0.45 }),
    sprite(`${theme}/mound`, { y: 56, size: [150, 44] }),
    Object.values(faces),
    text('', 'shout', { id: 'value', y: 42, size: [150, 58], fontSize: 52, alpha: 0 }),
    (['left', 'right'] as const).map((side) =>
      container(
        { id: side, pivot: 'bottom' },
        sprite(`${theme}/fern`, {
          x: side === 'left' ? -21 : 21,
          size: [88, 108],
          states: {
            sway: [
              wait((id % 4) * 180),
              forever(to({ angle: side === 'left' ? -7 : 7 }, 900, 'linear'), to({ angle: side === 'left' ? 4 : -4 }, 900, 'linear')),
            ],
          },
          state: 'sway',
        }),
      ),
    ),
    flash('#fff0b0'),
  );
}

const roar = [
  sound('scatter-3', 0.6),
  par(
    on(
      'tiger',
      to({ scale: 1.5, angle: -5 }, 200),
      repeat(3, to({ x: 4 }, 40), to({ x: -4 }, 40)),
      to({ x: 0, scale: 1, angle: 0 }, 320, 'spring'),
    ),
    flare(600),
    burst(140),
  ),
];

export const look: Look = (theme, machine) => {
  const tiers = Object.keys(tiersOf(machine));
  return {
    scenes: {
      [coreScenes.icons]: container(
        {},
        container(
          { id: 'icon_2', size: full, states: { win: roar } },
          container(
            likeSymbol,
            halo(180, '#ff9a3a', { alpha: 0.6 }),
            sprite(`symbols/${theme}-1`, { id: 'tiger' }),
            flash('#ffb060'),
            sparks,
          ),
        ),
      ),
      [scene]: container(
        { states: gameArriving('ribbon', 'items') },
        worldStage(theme, '#1c3a44', '#2cc8a0'), // its red sky would lie behind the ferns like a sheet
        container(
          { id: 'game' },
          container(
            { y: -500, size: [236, 236], gone: true, upright: { gone: false } },
            halo(460, '#ff9a3a', { alpha: 0.6 }),
            sprite(`symbols/${theme}-1`, { size: full, stretch: 'fit' }),
          ),
          ribbon('machine_match_three', { at: 'middle', y: -262, size: [680, 88], upright: { y: -326 } }),
          column(
            { id: 'items', y: 62, gap: 14, columns: 4, scale: 1.04, upright: { columns: 3, scale: 1.36, y: 150 } },
            range(itemCount).map((id) => hidingPlace(theme, id, tiers)),
          ),
          pairSign({ x: 496, y: 20, scale: 0.84, upright: { x: 0, y: 596, scale: 0.9 } }),
        ),
      ),
      [coinsScene]: total(theme, 'machine_well_done', 'coin', pairSign({ y: 84, scale: 0.66 })),
      LoseEndPopupNoButton: passing(
        theme,
        'machine_oh',
        sprite(`${theme}/paws`, { y: -44, size: [190, 190] }),
        line('machine_next_time', { at: 'bottom', y: -28, fontSize: 40 }),
      ),
    },
  };
};
