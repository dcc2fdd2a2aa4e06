/*
 * Gives each ending of the bonus its popup: the four wins differ only in the scene path that the
 * skin names, while the one for no win takes nothing from the skin.
 */
import type { BonusPopups } from '../../events.ts';
import { bonusEndPopup, BonusNoWinEndPopup } from '../../popups/popups.ts';
import type { QuizLadderSkin } from './skins.ts';

const withoutBack = { back: false };

function winPopup(path: string) {
  const popup = bonusEndPopup(path);
  popup.example = { totalWin: '125,000' };
  return popup.with(withoutBack);
}

export const popupsOf = (skin: QuizLadderSkin): BonusPopups => ({
  bonusWin: winPopup(skin.bonusPopupResourcePath),
  grand: winPopup(skin.grandPopupResourcePath),
  major: winPopup(skin.majorPopupResourcePath),
  minor: winPopup(skin.minorPopupResourcePath),
  noWin: BonusNoWinEndPopup.with(withoutBack),
});
