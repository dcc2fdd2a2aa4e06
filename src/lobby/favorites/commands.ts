import { GenericPopup } from '../../framework/popups/generic.ts';
import { type Host, Session } from '../../runtime/host.ts';
import { words } from '../../runtime/words.ts';
import { games } from '../catalogue/catalogue.ts';
import type { GameModel } from '../catalogue/game-model.ts';
import { FavoritesServer } from './server.ts';

/** Adds or removes a favourite. False when the server refuses; the player is told, unless their screen has gone meanwhile. */
export async function setFavorite(host: Host, game: GameModel, isFavorite: boolean): Promise<boolean> {
  const known = host.get(games);
  // The session asks, so that the catalogue follows the server even if the popup closes first.
  const { isSuccess } = await host
    .get(Session)
    .ask(isFavorite ? FavoritesServer.add : FavoritesServer.remove, { machineIds: [game.gameId] });
  if (isSuccess && isFavorite) known.updateFavoritesIds([...known.idsWith('favorite'), game.gameId]);
  else if (isSuccess) known.deleteFavoriteGame(game);
  else if (!host.ended) await showFavoritesErrorPopup(host);
  return isSuccess;
}

const showFavoritesErrorPopup = (host: Host) =>
  host.show(GenericPopup, {
    title: words(host, 'popups_title_SorryEMark'),
    lines: [words(host, 'favorites_ServerError')],
    buttons: [words(host, 'popups_btnName_Ok')],
  });
