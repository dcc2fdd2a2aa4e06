import { themes } from '../../../assets/themes.ts';
import { scene, type SceneSource, type SourceNode, sprite } from '../../engine/scenes/source.ts';
import { coinGrab, greatWin, line, number, offer, picks, present, symbols, total, wonFreeSpins } from './popups.ts';

const scenesOf = (theme: string): Readonly<Record<string, SourceNode>> => ({
  'slot/popups/freespins/start': wonFreeSpins(theme),
  'slot/popups/freespins/start_0': wonFreeSpins(theme),
  'slot/popups/freespins/start_1': wonFreeSpins(theme, 'machine_super', 'machine_super_free_spins'),
  'slot/popups/freespins/retrigger': present(
    theme,
    'machine_more',
    'btn_start',
    symbols('scatter'),
    number('txt_freeSpins'),
    line('machine_more_free_spins', { at: 'bottom', y: -38, fontSize: 40 }),
  ),
  'slot/popups/freespins/win': total(theme, 'machine_well_done', 'wild'),
  'slot/popups/freespins/nowin': present(
    theme,
    'machine_oh',
    'btn_backToGame',
    sprite('symbols/lemon', { scale: 1.5, y: -30 }),
    line('machine_next_time', { at: 'bottom', y: -38, fontSize: 34 }),
  ),
  'slot/coinGrab/popups/start': coinGrab(theme),
  'slot/coinGrab/popups/win': total(theme, 'machine_coin_grab', 'coin'),
  'slot/coinGrab/popups/start_bonus': coinGrab(theme),
  'slot/coinGrab/popups/win_bonus': total(theme, 'machine_coin_grab', 'coin'),
  ...Object.fromEntries(
    ['mini', 'minor', 'major', 'grand'].map((tier) => [`slot/popups/jackpotWin/${tier}`, total(theme, `machine_jackpot_${tier}`, tier)]),
  ),
  'slot/popups/megaWin/big': greatWin('big', 'red', 16),
  'slot/popups/megaWin/mega': greatWin('mega', 'red', 26),
  'slot/popups/megaWin/epic': greatWin('epic', 'blue', 40),
  'slot/bonus/chest': picks(theme, 'ui/chest'),
  'slot/bonus/milestone': picks(theme, 'ui/gift'),
  'slot/popups/buyFeature': offer(theme, 'buyFeature'),
  'slot/popups/buyFreeSpins': offer(theme, 'buyFreeSpins'),
});

/** Every machine of a theme opens these; one that wants another look has a scene of the same name in its own folder. */
export default themes.flatMap(({ id }): SceneSource[] =>
  Object.entries(scenesOf(id)).map(([name, root]) => scene(`themes/${id}/${name}.object`, root)),
);
