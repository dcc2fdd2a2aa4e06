import { Game } from '../../engine/game/game.ts';
import type { Host } from '../../runtime/host.ts';
import type { Step } from '../../runtime/steps.ts';
import { RunningGame } from '../events.ts';
import type { Actions } from './actions.ts';

/** The buttons that `helpPage` and `soundButton` of the look kit have: a waiter's `interact`. */
export const interactButtons = ['btn_moreInfo', 'btn_closeHelp', 'btn_sound'];

export const showSound = ({ soundButton }: Actions): Step<Host> => soundButton('btn_sound', 'on', 'off');

/** Opens the help page, closes it, or switches the sounds. */
export function handleInteract(choice: number, actions: Actions): Step<Host> {
  const { event, play, set, touchable } = actions;
  if (choice === 0)
    return [
      play('btn_moreInfo', 'down'),
      set('btn_moreInfo', 'disable'),
      play('helpPage', 'show'),
      touchable('btn_closeHelp'),
      event(RunningGame.infoPageOpened, undefined),
    ];
  if (choice === 1) return [touchable('btn_closeHelp', false), play('helpPage', 'hide'), set('btn_moreInfo', 'up')];
  return (host) => {
    const { sounds } = host.get(Game);
    sounds.isMuted = !sounds.isMuted;
  };
}
