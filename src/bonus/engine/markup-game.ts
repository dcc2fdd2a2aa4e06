import { filling, type ViewContext } from '../../framework/screen/place.ts';
import { anything } from '../../runtime/record.ts';
import type { BonusGame } from '../api.ts';
import { requestFor } from '../machine-kit/request.ts';
import { readMiniGame } from './description.ts';
import { MarkupMiniGame, type MiniGameOptions } from './mini-game.ts';

/** A bonus game that is told by markup: `export default markupGame('<game>…</game>')`. */
export const markupGame =
  (markup: string, options: Omit<MiniGameOptions, 'request'> = {}): BonusGame =>
  async (host, game) => {
    const request = requestFor(host, game, anything, anything);
    const root = filling((host.place as ViewContext).view);
    host.own(root);
    const mini = new MarkupMiniGame(host, root, readMiniGame(markup), { data: { game }, ...options, request });
    mini.onRoundLoaded.add(game.uncover);
    await mini.play();
  };
