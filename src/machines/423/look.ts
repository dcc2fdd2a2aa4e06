import { container, full, sprite, text } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { closedItem, pickScene, placeOf } from '../../machine/kit/pick-bonus.look.ts';
import type { Look } from '../../machine/look/parts.ts';
import {
  amount,
  captionOnRight,
  greatMoment,
  heaps,
  initialWin,
  line,
  mainButton,
  present,
  spinsOnLeft,
  total,
} from '../../machine/look/popups.ts';
import { worldStage } from '../../machine/look/world.ts';
import { paths } from './modes.ts';

const amplifiers = 5;

export const look: Look = (theme) => {
  const lit = worldStage(theme, '#b04878', '#ffb040');
  return {
    scenes: {
      'slot/bonus/encore.object': pickScene(
        'machine_pick_amplifier',
        worldStage(theme, '#8a5a90', '#ff5a8a'),
        Array.from({ length: amplifiers }, (_, item) => closedItem(item, `${theme}/amplifier`, placeOf(item, amplifiers))),
      ),
      [paths.encoreWin]: total(theme, 'machine_encore', `${theme}-3`),
      [paths.superStart]: present(
        theme,
        'machine_super_free_spins',
        mainButton('btn_start'),
        spinsOnLeft({ y: 58 }),
        halo(260, '#ffe46a', { x: 150, y: -46 }),
        text('', 'amount', { id: 'txt_multiplier', x: 150, y: -50, size: [220, 150], fontSize: 130 }),
        captionOnRight('machine_on_all_wins', 58),
        initialWin,
      ),
      [paths.regularWin]: total(
        theme,
        'machine_well_done',
        `${theme}-1`,
        line('', { id: 'txt_formula', at: 'middle', y: 70, fontSize: 36 }),
      ),
      [paths.superWin]: greatMoment(
        lit,
        heaps(),
        sprite(`symbols/${theme}-1`, { y: -212, scale: 1.6 }),
        container({ y: -62, size: [760, 150] }, text('machine_super_encore', 'shout', { size: full, fontSize: 116 })),
        line('', { id: 'txt_formula', at: 'middle', y: 40, fontSize: 38, size: [600, 48] }),
        amount({ y: 128, size: [680, 120], fit: 0.92 }, 92),
        mainButton('btn_backToGame', { at: 'middle', y: 262 }),
      ),
    },
  };
};
