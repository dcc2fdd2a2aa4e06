import { SoundNode } from '../../engine/media/sound-node.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { popup, type PopupOptions } from '../../framework/popups/popup.ts';
import { closes, label } from '../../framework/views/view.ts';

interface Sounding {
  /** A sound node of the popup's scene, which plays while it is there. */
  readonly soundBgName?: string;
}

function playSound(within: SceneNode, id = ''): void {
  let root = within;
  while (root.parent) root = root.parent;
  const sound = id ? root.findAs(SoundNode, id) : undefined;
  if (sound) sound.playing = true;
}

const close = closes('btn_close', 'CLOSE');

/** Tells what a game has won. Each game may have a scene of its own: `bonusEndPopup('Doors/sceneEnd@.object', { assets: 'doors' })`. */
export const bonusEndPopup = (path: string, options?: PopupOptions) =>
  popup(
    path,
    { totalWin: label('txt_totalWin'), close },
    (view, { totalWin, soundBgName }: Sounding & { readonly totalWin: string }) => {
      view.totalWin.text = totalWin;
      playSound(view.close, soundBgName);
    },
    options,
  );

/** The same after a game without a win. */
const bonusNoWinEndPopup = (path: string, options?: PopupOptions) =>
  popup(path, { close }, (view, { soundBgName }: Sounding) => playSound(view.close, soundBgName), options);

/** How the game is played. */
const bonusHelpPopup = (path: string, options?: PopupOptions) =>
  popup(path, { text: label('txt_help'), close }, (view, help: string) => void (view.text.text = help), options);

/** For games without a scene of their own. */
export const BonusEndPopup = bonusEndPopup('BonusGame/Popups/sceneEnd@.object');
export const BonusNoWinEndPopup = bonusNoWinEndPopup('BonusGame/Popups/sceneNoWinEnd@.object');
export const BonusHelpPopup = bonusHelpPopup('BonusGame/Popups/sceneHelp@.object');
BonusEndPopup.example = { totalWin: '125,000' };
BonusNoWinEndPopup.example = {};
BonusHelpPopup.example = 'Open three presents. All that they hold is yours.';
