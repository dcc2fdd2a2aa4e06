import { filling, type ViewContext } from '../../framework/place.ts';
import { anything } from '../../runtime/record.ts';
import type { BonusGame } from '../api.ts';
import { bonusGameRequest } from '../server.ts';
import { readMiniGame } from './description.ts';
import { MarkupMiniGame, type MiniGameOptions } from './mini-game.ts';

/** A bonus game that is told by markup: `export default markupGame('<game>…</game>')`. */
export const markupGame =
  (markup: string, options: Omit<MiniGameOptions, 'request'> = {}): BonusGame =>
  async (host, { guid, uncover, ...game }) => {
    const request = bonusGameRequest(host, guid, anything, anything);
    const root = filling((host.place as ViewContext).view);
    host.own(root);
    const mini = new MarkupMiniGame(host, root, readMiniGame(markup), { data: { game }, ...options, request });
    mini.onRoundLoaded.add(uncover);
    await mini.play();
  };
