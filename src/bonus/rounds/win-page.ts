import { canShare, shareWin } from '../../framework/app/share.ts';
import type { Host } from '../../runtime/host.ts';
import type { Step } from '../../runtime/steps.ts';
import type { BonusGameStartData } from '../api.ts';
import type { Actions } from '../machine-kit/actions.ts';
import { endPopup } from '../machine-kit/end-popup.ts';

/** The checkbox is there only where the device can send something. */
export const offerSharing =
  ({ show, touchable }: Actions): Step<Host> =>
  (host) =>
    [show, touchable].map((change) => change('ckx_share', canShare(host)));

/** Who has ticked the checkbox tells a friend of their win. */
export const shareIfTicked = (totalWin: number, { ticked }: Actions): Step<Host> => ticked('ckx_share', (host) => shareWin(host, totalWin));

/** Tells the win, and lets the player share it. For stages that are `shared`. */
export const winPage = (game: BonusGameStartData, totalWin: number, actions: Actions): Step<Host> => [
  offerSharing(actions),
  endPopup(game, totalWin, actions),
  shareIfTicked(totalWin, actions),
];
