import { button, container, full, on, par, row, sound, type SourceNode, sprite, text, to } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { flyingIcon } from '../../machine/kit/flying-icons.look.ts';
import { flyIconScene } from '../../machine/kit/flying-icons.ts';
import { missionWidget } from '../../machine/kit/missions.look.ts';
import { missionChoice } from '../../machine/kit/missions.ts';
import { pickScene, placeOf } from '../../machine/kit/pick-bonus.look.ts';
import type { Look } from '../../machine/look/parts.ts';
import { total } from '../../machine/look/popups.ts';
import { worldStage } from '../../machine/look/world.ts';
import { modes, settings } from './missions.ts';

const players = ['solo', 'trio', 'orchestra'];
const grounds = ['ui/panel-teal', 'ui/panel-pink', 'ui/panel-gold'];

const mission = (theme: string, item: number): SourceNode =>
  button(
    `item_${item}`,
    {
      size: [270, 380],
      ...placeOf(item, modes.length, 300),
      states: {
        win: [sound('win-3'), par(on('light', to({ alpha: 1 }, 240)), to({ scale: 1.06 }, 300, 'spring'))],
        dim: to({ alpha: 0.35, scale: 0.88 }, 260),
      },
    },
    container({ id: 'light', alpha: 0 }, rays(680, '#fff0c8', { turnMs: 9000 })),
    sprite(grounds[item]!, { size: full }),
    halo(230, '#ffffff', { y: -104, alpha: 0.5 }),
    sprite(`${theme}/${players[item]}`, { y: -104, size: [150, 150] }),
    text(`${settings.missions[modes[item]!]!.spins}`, 'shout', { x: -66, y: 4, size: [110, 76], fontSize: 68 }),
    text('machine_free_spins', 'label', { x: 52, y: 6, size: [120, 56], wrap: true, fontSize: 24 }),
    row(
      { y: 72, gap: 8, size: ['own', 60] },
      sprite(`symbols/${theme}-sheet`, { size: [58, 58] }),
      text('', 'amount', { id: `text_collect_${item}`, size: [70, 56], fontSize: 48 }),
    ),
    container(
      { at: 'bottom', y: -20, size: [230, 58] },
      sprite('ui/inset', { size: full }),
      sprite('ui/coin', { at: 'left', x: 4, size: [50, 50] }),
      text('', 'amount', { id: `text_${item}`, size: full, margin: [58, 4, 12, 6], fontSize: 38 }),
    ),
  );

/** What has been chosen, on a ribbon of its own below the missions. */
const fact = (caption: string, id: string, width: number): SourceNode =>
  container(
    { size: [width, 62] },
    text(caption, 'caption', { at: 'top', size: [width, 20], fontSize: 19 }),
    text('', 'amount', { id, at: 'bottom', size: [width, 40], fontSize: 34 }),
  );

export const look: Look = (theme) => ({
  around: {
    right: missionWidget(theme, `symbols/${theme}-sheet`, '#e8c8ff'),
  },
  scenes: {
    [flyIconScene]: flyingIcon(`symbols/${theme}-sheet`, '#e8c8ff'),
    [missionChoice]: pickScene(
      'machine_choose_mission',
      worldStage(theme, '#a890d0', '#ffd0f0'),
      container(
        { id: 'anim' },
        container(
          { id: 'item_holder' },
          modes.map((_, item) => mission(theme, item)),
        ),
      ),
      container(
        {
          id: 'result',
          y: 262,
          size: [640, 84],
          hidden: true,
          upright: { y: 420 },
          states: { show: [to({ visible: true }), to({ scale: [0, 1] }, 360, 'spring')] },
        },
        sprite('ui/panel-purple', { size: full }),
        row(
          { gap: 20, size: ['own', 62] },
          fact('machine_free_spins', 'txt_freeSpins', 150),
          fact('machine_collected', 'txt_collect', 180),
          fact('machine_extra_win', 'txt_extra_win', 200),
        ),
      ),
    ),
    'slot/popups/freespins/win/sceneNoWin.object': total(
      theme,
      'machine_well_done',
      `${theme}-1`,
      row(
        { y: 78, gap: 8, size: ['own', 48] },
        sprite(`symbols/${theme}-sheet`, { size: [50, 50] }),
        text('', 'amount', { id: 'txt_collect', size: [150, 44], fontSize: 36 }),
      ),
    ),
  },
});
