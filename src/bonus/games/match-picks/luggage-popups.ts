import { popup } from '../../../framework/popups/popup.ts';
import { closes } from '../../../framework/views/view.ts';
import type { BonusPopups } from '../../events.ts';

const help = (path: string) =>
  popup(path, { close: closes('btn_close', 'CLOSE') }, () => {}, { assets: 'BonusLuggage' }).with({ back: false });

/** A reward multiplies its own bet, and not the average one of a machine. */
export default {
  help: help('BonusLuggage/sceneHelp@.object'),
  help_mfe: help('BonusLuggage/sceneHelpReward@.object'),
} satisfies BonusPopups;
