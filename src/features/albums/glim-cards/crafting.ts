/** What the old albums offer for spare cards: wheels to spin, packs to choose, and friends who may get some. */

import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { byKey, flag, int, list, maybe, moment, must, num, type Of, or, text } from '../../../runtime/record.ts';
import { get, post, server } from '../../../runtime/server.ts';
import { isFirstGeneration } from './album.ts';

const log = logger('AlbumCrafting', Category.FEATURE);

const CraftingWheel = {
  /** Where there is none, its place in the list counts. */
  id: or(int, -1),
  /** That a spin costs. */
  starsCount: int,
  /** Coins, before what special cards add. */
  maxWin: num,
  cardsAvailable: flag,
  isWildAvailable: flag,
  isChoosePackageAvailable: flag,
  /** So many of its wedges let the player choose a pack. */
  amountChoosePackageWedges: int,
  finishedAlbumBenefitPercent: num,
};
export type CraftingWheel = Of<typeof CraftingWheel>;

const CraftingWheels = {
  wheels: list(CraftingWheel),
  /** From when on they may be turned. */
  startTimestampUtc: moment,
  /** What special cards add to the greatest win. */
  cardBenefits: list({ cardId: int, rareness: int, percent: num }),
  /** By the kind of a card: how much more its stars count. */
  cardRarenessTypeMultipliers: byKey(num),
};
export type CraftingWheels = Of<typeof CraftingWheels>;

const OfferedPackage = { packageId: must(text), prizeImageUrl: text };
export type OfferedPackage = Of<typeof OfferedPackage>;

export const CraftingServer = server('stage_data:collectibles_service_path', {
  wheels: get('crafting/wheels', { albumId: must(int) }, CraftingWheels),
  tradables: get('albums/tradables', {}, { albumsWithTradables: maybe(list(int)) }),
  choosePackage: get('packages/choose', {}, maybe({ games: list({ gameId: text }) })),
  offeredPackages: get('packages/choose/{gameId}', { gameId: must(text) }, { packages: list(OfferedPackage) }),
  /** What is in it comes as received cards. Choosing again changes nothing. */
  choose: post('packages/choose/{gameId}', { gameId: must(text), packageId: must(text) }, {}, { isRepeatable: true }),
});

export const isAnyCardsAvailable = ({ wheels }: CraftingWheels): boolean => wheels.some(({ cardsAvailable }) => cardsAvailable);
/** All wheels of an album have the same. */
export const finishedAlbumBenefitPercent = ({ wheels: [first] }: CraftingWheels): number => first?.finishedAlbumBenefitPercent ?? 0;

/** Old albums with cards that may be given away. Without an answer there are none. */
export async function tradableAlbums(host: Host): Promise<number[]> {
  const answer = await host.attempt(host.ask(CraftingServer.tradables));
  const albums = answer?.albumsWithTradables;
  const old = albums?.filter(isFirstGeneration) ?? [];
  if (!albums) log.error('GlimCardsTradablesModel building failed. dto or dto.albumsWithTradables is null! Returning Empty model');
  else if (old.length === 0)
    log.error(
      'GlimCardsTradablesModel building for Old collection failed. There are no tradable albums before Collection2020. Returning Empty model.',
    );
  return old;
}

/** Choices of a pack that the player has won, by their ids. */
export async function choosePackageGames(host: Host): Promise<string[]> {
  const answer = await host.ask(CraftingServer.choosePackage);
  if (!answer) log.error('Failed to build Array of ChoosePackageGameShortModel, because ChoosePackageGameListDto is null');
  return (answer?.games ?? []).flatMap(({ gameId }) => {
    if (!gameId) log.error('Failed to build ChoosePackageGameShortModel, because gameShortDto.gameId IsNullOrEmpty, skipping this game');
    return gameId || [];
  });
}
