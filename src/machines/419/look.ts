import { container, row, type SourceNode, sprite, text } from '../../engine/scenes/source.ts';
import { flyingIcon } from '../../machine/kit/flying-icons.look.ts';
import { flyIconScene } from '../../machine/kit/flying-icons.ts';
import { missionCard, missionResult, missionWidget } from '../../machine/kit/missions.look.ts';
import { missionChoice } from '../../machine/kit/missions.ts';
import { pickScene } from '../../machine/kit/pick-bonus.look.ts';
import type { Look } from '../../machine/look/parts.ts';
import { total } from '../../machine/look/popups.ts';
import { worldStage } from '../../machine/look/world.ts';
import { modes, settings } from './missions.ts';

const players = ['solo', 'trio', 'orchestra'];
const grounds = ['ui/panel-teal', 'ui/panel-pink', 'ui/panel-gold'];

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
          modes.map((_, item) =>
            missionCard(
              settings,
              item,
              { ground: grounds[item]!, wanted: `symbols/${theme}-sheet` },
              sprite(`${theme}/${players[item]}`, { y: -104, size: [150, 150] }),
            ),
          ),
        ),
      ),
      missionResult(
        20,
        fact('machine_free_spins', 'txt_freeSpins', 150),
        fact('machine_collected', 'txt_collect', 180),
        fact('machine_extra_win', 'txt_extra_win', 200),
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
