import { row, type SourceNode, sprite, text } from '../../engine/scenes/source.ts';
import type { KitLook } from '../look/kit.ts';
import { plaque, sceneAt } from '../look/parts.ts';
import { hint, line, mainButton, present, total, wonFreeSpins } from '../look/popups.ts';
import { pathOf, type StartAmount } from './free-spins.ts';

const nothingWon = (theme: string): SourceNode =>
  present(
    theme,
    'machine_oh',
    mainButton('btn_backToGame'),
    sprite('symbols/lemon', { scale: 1.5, y: -50 }),
    line('machine_next_time', { at: 'bottom', y: -48, fontSize: 34 }),
  );

const amountLine = ({ node, caption }: StartAmount): SourceNode =>
  row(
    { at: 'bottom', y: -26, gap: 12, size: ['own', 36] },
    text(caption, 'label', { fontSize: 26 }),
    text('', 'amount', { id: node, fontSize: 32 }),
  );

export const freeSpins: KitLook<'freeSpins'> = ({ modes, counter, start, startAmount, retrigger, win, lose }, theme) => ({
  around: {
    reels:
      counter &&
      plaque(
        'freeSpinsCounter',
        340,
        'ui/meter-red',
        text('machine_free_spins', 'label', { at: 'left', x: 20, size: [176, 36], fontSize: 27 }),
        text('', 'amount', { id: 'txt_freeSpinsCount', at: 'right', x: -18, size: [120, 40], fontSize: 32 }),
      ),
  },
  scenes: Object.assign(
    {},
    ...modes.map((mode) => ({
      ...sceneAt(
        pathOf(start, mode),
        wonFreeSpins(
          theme,
          'machine_congratulations',
          'machine_free_spins',
          startAmount ? amountLine(startAmount) : hint('machine_retrigger_hint'),
        ),
      ),
      ...sceneAt(pathOf(retrigger, mode), wonFreeSpins(theme, 'machine_more', 'machine_more_free_spins')),
      ...sceneAt(pathOf(lose, mode), nothingWon(theme)),
      ...sceneAt(pathOf(win, mode), total(theme, 'machine_well_done', `${theme}-1`)),
    })),
  ),
});
