import { container, full, type SourceNode, sprite, text, to } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import type { KitLook } from '../look/kit.ts';
import { plaque, sceneAt } from '../look/parts.ts';
import { amountRow, hint, line, mainButton, moreFreeSpins, passing, present, total, wonFreeSpins } from '../look/popups.ts';
import { badge, lineOf, multipliersOf, pathOf, type StartAmount } from './free-spins.ts';

const nothingWon = (theme: string, hasButton: boolean): SourceNode => {
  const told = [sprite('symbols/lemon', { scale: 1.5, y: -50 }), line('machine_next_time', { at: 'bottom', y: -48, fontSize: 34 })];
  return hasButton
    ? present(theme, 'machine_oh', mainButton('btn_backToGame', {}, 'popups_btnName_Ok'), told)
    : passing(theme, 'machine_oh', told);
};

export const amountLine = ({ node, caption }: Omit<StartAmount, 'of'>): SourceNode => amountRow(lineOf(node), caption, node, -26);

/** Beside the counter: by how much the series multiplies its wins. */
const multiplierBadge = (x: number, multipliers: readonly number[]): SourceNode =>
  container(
    {
      id: badge,
      at: 'bottom',
      x,
      y: 54,
      size: [96, 76],
      hidden: true,
      upright: { y: 44 },
      states: {
        default: to({ visible: false }),
        win1: [to({ scale: 1.4, angle: -8 }, 160), to({ scale: 1, angle: 0 }, 340, 'spring')],
        ...Object.fromEntries(multipliers.map((by) => [`fs${by}`, [to({ visible: true }), to({ scale: [1.8, 1] }, 420, 'spring')]])),
      },
    },
    halo(130, '#ffe46a', { alpha: 0.8 }),
    text('', 'shout', { id: 'txt_fsMultiplier', size: full, fontSize: 60 }),
  );

export const freeSpins: KitLook<'freeSpins'> = (settings, theme) => {
  const { modes, counter, startAmount, promotion, passing: passes = [] } = settings;
  const multipliers = multipliersOf(settings);
  const start = wonFreeSpins(
    theme,
    'machine_congratulations',
    'machine_free_spins',
    startAmount ? amountLine(startAmount) : hint('machine_retrigger_hint'),
  );
  const retrigger = passes.includes('retrigger') ? moreFreeSpins(theme) : wonFreeSpins(theme, 'machine_more', 'machine_more_free_spins');
  const formula = multipliers.length > 0 && line('', { id: 'txt_formula', at: 'middle', y: 70, fontSize: 36 });
  const win = total(theme, 'machine_well_done', `${theme}-1`, formula);
  const scenes = Object.entries({ retrigger, start, lose: nothingWon(theme, !passes.includes('lose')), win }) as [
    keyof typeof promotion,
    SourceNode,
  ][];
  return {
    around: {
      reels: [
        counter &&
          plaque(
            'freeSpinsCounter',
            340,
            'ui/meter-red',
            text('machine_free_spins', 'label', { at: 'left', x: 20, size: [176, 36], fontSize: 27 }),
            text('', 'amount', { id: 'txt_freeSpinsCount', at: 'right', x: -18, size: [120, 40], fontSize: 32 }),
          ),
        multipliers.length > 0 && multiplierBadge(counter ? 226 : 0, multipliers),
      ],
    },
    scenes: Object.assign(
      {},
      ...scenes.flatMap(([kind, root]) =>
        [promotion[kind], ...modes.map((mode) => pathOf(settings[kind], mode))].map((path) => sceneAt(path || false, root)),
      ),
    ),
  };
};
