/** Spare cards of the old albums turn a wheel. */

import { feature } from '../../../../framework/feature.ts';
import { busy } from '../../../../framework/popups/busy.ts';
import { interrupt } from '../../../../framework/screen/interrupt.ts';
import { showErrorPopup } from '../../../../framework/toolkit/popups.ts';
import { answer } from '../../../../runtime/bus.ts';
import { clock, timeText } from '../../../../runtime/clock.ts';
import type { Host } from '../../../../runtime/host.ts';
import { words } from '../../../../runtime/words.ts';
import { getAlbumsByCollection, isFirstGeneration, loadAlbums } from '../../glim-cards/api.ts';
import { CraftingServer } from '../../glim-cards/kit/api.ts';
import { type CraftingAlbums, StarWheel } from '../api.ts';
import { lostGame, unfinishedGame } from '../card-game.ts';
import { tellNoWheel } from '../no-wheel.ts';
import { playCraftingGame } from './mini-game.ts';
import { CraftingPreviewPopup, type CraftingSkin } from './preview.ts';
import { type CraftingTable, selectCards } from './selection.ts';
import { craftingGame } from './server.ts';
import { CraftingSelection, picksIn } from './stars.ts';

const skinOf = (albumIds: readonly number[]): CraftingSkin => (albumIds.every(isFirstGeneration) ? 'crafting' : 'starWheel');

async function loadTable(host: Host, { collectionId, albumIds, shinyAlbumId }: CraftingAlbums): Promise<CraftingTable> {
  const albums = await loadAlbums(host, albumIds);
  const offers = await host.wait(Promise.all(albums.map(({ id: albumId }) => host.ask(CraftingServer.wheels, { albumId }))));
  return { skin: skinOf(albumIds), collectionId, shinyAlbumId, albums: albums.map((album, i) => ({ album, offer: offers[i]! })) };
}

/**
 * One wheel after the other, for as long as the player likes and the wheels need no rest. An earlier one that they have not seen to
 * its end comes first.
 */
async function craft(host: Host, wanted: CraftingAlbums): Promise<void> {
  for (let isFirst = true; ; isFirst = false) {
    const loaded = await busy(host, async (me) => ({
      left: await unfinishedGame(me, craftingGame),
      table: await loadTable(me, wanted),
    }));
    if (!loaded) return;
    const { left, table } = loaded;
    if (left) {
      if (await playCraftingGame(host, table.skin, left)) continue;
      return;
    }
    if (table.albums.length === 0) return showErrorPopup(host);
    const { offer } = table.albums[0]!; // all albums of a collection have the same
    const restMs = offer.startTimestampUtc - clock.now();
    if (restMs > 0) return isFirst ? tellNoWheel(host, words(host, 'wos_coolDown', timeText(restMs))) : undefined;
    const wheels = offer.wheels.map((wheel, place) => ({ ...wheel, id: wheel.id < 0 ? place : wheel.id }));
    const picks = table.albums.flatMap(({ album, offer }) => picksIn(album, offer));
    const { availableStars } = new CraftingSelection({ starsCount: 0, maxWin: 0 }, picks);
    const wheel = await host.show(CraftingPreviewPopup, { skin: table.skin, wheels, availableStars });
    if (!wheel || wheel === 'BACK_TO_ALBUMS') return;
    const result = await selectCards(host, table, wheel);
    if (typeof result === 'object') {
      if (!(await playCraftingGame(host, table.skin, result))) return;
    } else if (result !== 'BACK_TO_PREVIOUS') return result === 'BACK_TO_ARENA' ? host.publish(StarWheel.leaveAlbums) : undefined;
  }
}

/** The game was closed, or its answer lost, after the cards had been paid. */
async function settleLostGame(host: Host): Promise<void> {
  const game = await lostGame(host, craftingGame);
  if (!game) return;
  const skin = skinOf(await getAlbumsByCollection(host, game.collectionId));
  await interrupt(host, { rank: 'recovery' }, (me) => playCraftingGame(me, skin, game));
}

export default feature({ always: [answer(StarWheel, { craft })], lobby: [settleLostGame] });
