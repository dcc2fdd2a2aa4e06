import { container, full, row, sound, type SourceNode, sprite, text, to } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { flyingIcon } from '../../machine/kit/flying-icons.look.ts';
import { flyIconScene } from '../../machine/kit/flying-icons.ts';
import { missionCard, missionResult, missionWidget } from '../../machine/kit/missions.look.ts';
import { missionChoice } from '../../machine/kit/missions.ts';
import { pickScene } from '../../machine/kit/pick-bonus.look.ts';
import { type Look, pictureOfIcon } from '../../machine/look/parts.ts';
import { mainButton, pair, present } from '../../machine/look/popups.ts';
import { worldStage } from '../../machine/look/world.ts';
import { range } from '../../runtime/numbers.ts';
import { basket, modes, pigScene, settings } from './missions.ts';

/** A herd: the harder the mission, the more pigs look out of their pen. */
const pen = (theme: string, item: number): SourceNode =>
  missionCard(
    settings,
    item,
    { ground: `${theme}/panel`, wanted: `${theme}/pig` },
    range(item + 1).map((i) =>
      sprite(`symbols/${theme}-1`, { x: (i - item / 2) * 66, y: -108 + (i % 2) * 18, size: [128 - 14 * item, 128 - 14 * item] }),
    ),
  );

/** So many pigs, and what they bring. */
const wanted = (theme: string, look: { readonly y: number }): SourceNode =>
  row(
    { ...look, gap: 14, size: ['own', 60] },
    sprite(`${theme}/pig`, { size: [62, 62] }),
    text('', 'amount', { id: 'txt_pigs_extra_win', size: [80, 54], fontSize: 46 }),
    sprite('ui/coin', { size: [54, 54] }),
    text('', 'amount', { id: 'txt_extra_win', size: [210, 54], fontSize: 46 }),
  );

export const look: Look = (theme, machine) => ({
  around: {
    left: container(
      {
        id: basket,
        size: [132, 132],
        narrow: { size: [92, 92] },
        states: { collect: [sound('coin'), to({ scaleY: 0.86, scaleX: 1.12 }, 90), to({ scaleY: 1, scaleX: 1 }, 260, 'spring')] },
      },
      halo(170, '#ffe8a0', { alpha: 0.5 }),
      sprite(`${theme}/basket`, { size: full }),
    ),
    right: missionWidget(theme, `${theme}/pig`, '#ffd0d8'),
  },
  scenes: {
    [flyIconScene]: flyingIcon(`symbols/${pictureOfIcon(machine, 4)}`),
    [pigScene]: flyingIcon(`${theme}/pig`, '#ffc8d0'),
    [missionChoice]: pickScene(
      'machine_choose_herd',
      worldStage(theme, '#c0a878', '#fff0b0'),
      container(
        { id: 'anim' },
        container(
          { id: 'item_holder' },
          modes.map((_, item) => pen(theme, item)),
          missionResult(18, text('', 'shout', { id: 'txt_freeSpins', size: [90, 60], fontSize: 52 }), wanted(theme, { y: 0 })),
        ),
      ),
    ),
    'slot/popups/freespins/start@.object': present(
      theme,
      'machine_congratulations',
      mainButton('btn_start'),
      text('', 'shout', { id: 'txt_freeSpins', y: -84, size: [260, 170], fontSize: 156 }),
      text('machine_free_spins', 'title', { y: 24, size: [420, 50], fontSize: 42 }),
      pair(`${theme}-scatter`, { y: -70 }),
      wanted(theme, { y: 92 }),
    ),
  },
});
