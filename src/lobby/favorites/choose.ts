/*
 * Shows the popup in which the player ticks favourites, one row for each machine that can be
 * chosen. A tap goes to setFavorite, which asks the server and then changes the catalogue; the
 * ticks and the count are redrawn from the catalogue's signals, not from the tap. So a refused
 * change leaves the row as it was. The same popup is built twice, over two sets of assets.
 */
import { popup } from '../../framework/popups/popup.ts';
import { rows } from '../../framework/views/rows.ts';
import { button, closes, holder, label, list, sceneView, states } from '../../framework/views/view.ts';
import { IGameSession } from '../../net/session.ts';
import type { Host } from '../../runtime/host.ts';
import { words } from '../../runtime/words.ts';
import { games } from '../catalogue/catalogue.ts';
import type { GameModel } from '../catalogue/game-model.ts';
import { isInstalled } from '../catalogue/membership.ts';
import { machinesIn } from '../catalogue/rooms.ts';
import { createIcon } from '../tiles/api.ts';
import { setFavorite } from './commands.ts';

const Choice = sceneView('Lobby/sceneFavoriteChoice.object', {
  icon: holder('iconHolder'),
  chosen: holder('chosen'),
  toggle: button('chooseBtn'),
});

const favoritesPopup = (assets: string) =>
  popup(
    `${assets}/sceneFavoritesPopup@.object`,
    {
      machines: list('machines'),
      count: label('countTxt'),
      info: states('infoTxtContainer', 'TxtShow', 'WebTxtShow'),
      done: closes('doneBtn', 'DONE'),
      close: closes('closeBtn', 'DONE'),
    },
    (view, _: void, host) => {
      // The two hints differ because a long press asks first in an installed app, but turns the
      // star at once in a browser.
      view.info.state = isInstalled(host) ? 'TxtShow' : 'WebTxtShow';
      const known = host.get(games);
      const shown = rows(host, view.machines, Choice, async (row, { game }: { id: number; game: GameModel }, me) => {
        // Reads the catalogue anew each time, so it is right whichever way the favourite was
        // changed.
        const tick = () => void (row.chosen.visible = game.isFavorite);
        me.on(known.updated, tick);
        // Called once before the icon is awaited, so a row needs no signal to begin with the right
        // mark.
        tick();
        await createIcon(me, row.icon, game);
        row.icon.find('FavoritesIndicationHolder')!.alpha = 0; // the tick stands there, and says the same
      });
      // A machine may be listed in several rooms. The set keeps its first place only, so the main
      // room's order leads and no id comes twice. Closed rooms give an empty list.
      const all = new Set((['DEFAULT', 'GLIMCLUB', 'CLASSIC'] as const).flatMap((room) => machinesIn(host, room)));
      shown.show([...all].filter(({ isComingSoon }) => !isComingSoon).map((game) => ({ id: game.gameId, game })));
      host.on(shown.tapped, ([, { game }]) => setFavorite(host, game, !game.isFavorite));
      const count = () => void (view.count.text = words(host, 'favorites_chosen', known.idsWith('favorite').length));
      host.on(known.changed, count);
      // Fills the label at the start; later calls come from the signal.
      count();
    },
    { assets },
  );
const FavoritesPopup = favoritesPopup('FAVORITES_POPUP');
const PwaFavoritesPopup = favoritesPopup('FAVORITES_POPUP_PWA');

/** All machines to choose from. Each tap counts at once. */
export const chooseFavorites = (host: Host) => host.show(host.scope.find(IGameSession)?.isPwaClient ? PwaFavoritesPopup : FavoritesPopup);
