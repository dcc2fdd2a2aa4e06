/*
 * Answers a long press on a machine's tile. Installed apps and the desktop edition get a popup
 * with up to two actions, built by offerChoice; elsewhere the star is turned directly, and a tip
 * follows only if the machine has become a favourite. Both ways change favourites through
 * setFavorite, and failures of either end in the one catch below.
 */
import { Game } from '../../engine/game/game.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { GenericPopup } from '../../framework/popups/generic.ts';
import { showTip } from '../../framework/toolkit/tooltip.ts';
import { IDevice } from '../../net/device.ts';
import type { Host } from '../../runtime/host.ts';
import { words } from '../../runtime/words.ts';
import type { GameModel } from '../catalogue/game-model.ts';
import { isInstalled, isOnPhone } from '../catalogue/membership.ts';
import { hasRoom } from '../catalogue/rooms.ts';
import { deleteMachineResources } from '../launch/download.ts';
import { setFavorite } from './commands.ts';

/** A long press on a machine. In a browser it turns the star at once; apps ask, since they can also free the machine's space. */
export async function onLongTap(host: Host, game: GameModel, tile: SceneNode): Promise<void> {
  try {
    if (isInstalled(host) || host.get(IDevice).edition === 'desktop') await offerChoice(host, game);
    else if (hasRoom(host, 'FAVORITES') && (await setFavorite(host, game, !game.isFavorite)) && game.isFavorite)
      await showTip(host, tile, words(host, 'favorites_added'), 2000);
  } catch (error) {
    // Once the host has ended there is no screen left to tell, so the error is dropped.
    if (host.ended) return;
    host.report(error);
    host.get(Game).tapFailed.emit(error);
  }
}

/**
 * Asks what to do with the machine, and does nothing if there is no action to offer.
 */
async function offerChoice(host: Host, game: GameModel): Promise<unknown> {
  const favorite = {
    caption: game.isFavorite ? 'favorites_remove' : 'favorites_add',
    // Runs only after the answer, so the server isn't asked while the popup is open.
    run: () => setFavorite(host, game, !game.isFavorite),
  };
  const free = { caption: 'favorites_free_space', run: () => deleteMachineResources(host, game) };
  // Only a machine whose progress is DONE, on a phone or tablet, is offered for removal.
  const canFree = isOnPhone(host) && game.progressState === 'DONE';
  // The list closes up, so the first button isn't tied to one action. With the favourites' room
  // closed and a machine that can be freed, first is free and second is undefined; with both
  // possible, the favourite leads. Title line, picture and buttons below follow from first.
  const [first, second] = [...(hasRoom(host, 'FAVORITES') ? [favorite] : []), ...(canFree ? [free] : [])];
  if (!first) return;
  const answer = await host.show(GenericPopup, {
    title: game.name.toLocaleUpperCase(),
    lines: [words(host, first === free ? 'favorites_ask_free' : game.isFavorite ? 'favorites_ask_remove' : 'favorites_ask_add')],
    picture: first === free ? 'ui/cloud' : 'ui/star',
    buttons: second ? [words(host, first.caption), words(host, second.caption)] : [words(host, first.caption)],
  });
  if (answer === 'FIRST_BUTTON') return first.run();
  // An answer that is neither button runs nothing.
  return answer === 'SECOND_BUTTON' && second?.run();
}
