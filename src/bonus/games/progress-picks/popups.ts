import { popup } from '../../../framework/popups/popup.ts';
import { closes, label } from '../../../framework/views/view.ts';
import type { BonusPopups } from '../../events.ts';
import { BonusHelpPopup } from '../../popups/popups.ts';

interface Cracked {
  readonly totalWin: string;
  /** Blows of the hammer. */
  readonly rounds: string;
}
const close = closes('btn_close', 'CLOSE');
const withoutBack = { back: false };

const NutsWinPopup = popup(
  'BonusNuts/sceneWin@.object',
  { totalWin: label('txt_totalWin'), rounds: label('txt_rounds'), close },
  (view, { totalWin, rounds }: Cracked) => {
    view.totalWin.text = totalWin;
    view.rounds.text = rounds;
  },
);
const NutsNoWinPopup = popup('BonusNuts/sceneNoWin@.object', { close }, (_view, _: Cracked) => {});
NutsWinPopup.example = { totalWin: '125,000', rounds: '6' };
NutsNoWinPopup.example = { totalWin: '0', rounds: '6' };

export default {
  win: NutsWinPopup.with(withoutBack),
  noWin: NutsNoWinPopup.with(withoutBack),
  help: BonusHelpPopup.with(withoutBack),
} satisfies BonusPopups;
