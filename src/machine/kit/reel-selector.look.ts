import { button, container, fill, full, on, par, row, sound, type SourceNode, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { range } from '../../runtime/numbers.ts';
import type { KitLook } from '../look/kit.ts';
import { columnsOf, greysOut, onlyWithRoom, small } from '../look/parts.ts';
import { festiveStage } from '../look/world.ts';
import { heroesOnRibbon, left, lightBehind, pickScene, placeOf, standsOut } from './pick-bonus.look.ts';
import { resting, selectButton } from './reel-selector.ts';

/** Small reels, the active ones lit. */
const bars = (count: number, lit: number, width: number, height: number): SourceNode =>
  row(
    { gap: 4, size: [width, height] },
    range(count).map((reel) =>
      sprite(reel <= lit ? 'ui/meter-green' : 'ui/inset', {
        id: `bar_${reel}`,
        size: [`${100 / count}%`, '100%'],
        alpha: reel <= lit ? 1 : 0.8,
      }),
    ),
  );

export const reelSelector: KitLook<'reelSelector'> = ({ reels, scene }, theme, machine) => {
  const choices = range(reels);
  const rest = (last: number) => par(...choices.map((reel) => on(`resting_${reel}`, to({ alpha: reel > last ? 1 : 0 }, 300))));
  /** Three above the others, with the same gap across and down. */
  const inTwoRows = (last: number, scale: number, firstRow: number) => {
    const inRow = last < 3 ? Math.min(reels, 3) : reels - 3;
    return {
      x: ((last % 3) - (inRow - 1) / 2) * (212 * scale + 16),
      y: firstRow + (last < 3 ? 0 : 300 * scale + 16),
      scale,
    };
  };
  const card = (last: number) => {
    return button(
      `btn_${last}`,
      {
        size: [212, 300],
        ...placeOf(last, reels, 226),
        narrow: inTwoRows(last, 0.83, -86),
        upright: inTwoRows(last, 0.98, -120),
        states: { left, open: [sound('win-2'), standsOut, wait(400)] },
      },
      lightBehind(560, '#ffe46a'),
      sprite(`${theme}/panel`, { size: full }),
      halo(200, '#ffe46a', { y: -40, alpha: 0.5 }),
      text(String(last + 1), 'shout', { y: -92, size: [120, 90], fontSize: 84 }),
      text(last ? 'machine_reels' : 'machine_reel', 'label', { y: -36, size: [180, 28], fontSize: 24 }),
      container({ y: 22 }, bars(reels, last, 164, 68)),
      text('machine_total_bet', 'caption', { at: 'bottom', y: -56, size: [180, 22], fontSize: 18 }),
      text('', 'amount', { id: 'txt_nmbrs', at: 'bottom', y: -16, size: [184, 42], fontSize: 38 }),
    );
  };
  return {
    around: {
      symbols: container(
        { id: resting, size: full, states: Object.fromEntries(choices.map((last) => [`reel_${last}`, rest(last)])) },
        columnsOf(machine, (reel, place) =>
          container({ ...place, id: `resting_${reel}`, alpha: 0 }, fill('#0a0620', { size: full, alpha: 0.3 })),
        ),
      ),
      left: button(
        selectButton,
        {
          size: [168, 112],
          narrow: small,
          upright: { size: [236, 104] },
          states: greysOut(),
        },
        sprite(`${theme}/panel`, { size: full }),
        text('machine_reels', 'caption', {
          at: 'top',
          y: 11,
          size: [150, 22],
          fontSize: 20,
          ...onlyWithRoom,
          upright: { at: 'left', x: 14, y: -20, size: [66, 22], scale: 1.25 },
        }),
        container(
          {
            id: 'sreelStates',
            y: -4,
            upright: { x: 50, y: 0 },
            states: Object.fromEntries(
              choices.map((last) => [
                `sreel_${last}`,
                par(...choices.map((reel) => on(`lit_${reel}`, to({ alpha: reel > last ? 0 : 1 }, 200)))),
              ]),
            ),
          },
          row(
            { gap: 4, size: [128, 38], narrow: { size: [84, 40] }, upright: { size: [116, 60] } },
            choices.map((reel) =>
              container(
                { size: [`${100 / reels}%`, '100%'] },
                sprite('ui/inset', { size: full }),
                sprite('ui/meter-green', { id: `lit_${reel}`, size: full }),
              ),
            ),
          ),
        ),
        text('', 'amount', {
          id: 'txt_base_bet',
          at: 'bottom',
          y: -10,
          size: [140, 28],
          fontSize: 25,
          ...onlyWithRoom,
          upright: { at: 'left', x: 14, y: 16, size: [66, 28], scale: 1.25 },
        }),
      ),
    },
    scenes: { [scene]: pickScene('machine_choose_reels', festiveStage(theme), heroesOnRibbon(theme), choices.map(card)) },
  };
};
