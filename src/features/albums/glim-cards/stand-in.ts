/** The server's side of albums: what the client asks. */

import { clock } from '../../../runtime/clock.ts';
import { range } from '../../../runtime/numbers.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { item } from '../../../stand-in/inventory.ts';
import { operators, text } from '../../../stand-in/operators.ts';
import { personWith, playerWith } from '../../../stand-in/people.ts';
import type { Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { type Sent, standIn } from '../../../stand-in/stand-in.ts';
import { seasonAt } from '../../../stand-in/time.ts';
import { getCoinsAmount } from '../../../store/rewards/api.ts';
import { noteCardsSent } from '../../social/gifts/stand-in.ts';
import { pictureOf, shinySet, stars } from './catalogue.stand-in.ts';
import {
  albumsOf,
  roundsOf,
  roundOf,
  stakeOf,
  benefitOf,
  setPrize,
  albumPrize,
  foilPrizeOfSet,
  evolutionPrize,
  sendCards,
  roundsOfAlbum,
  takeCopies,
  collected,
  albumsWith,
} from './collection.stand-in.ts';
import { CraftingServer, type CraftingWheels } from './crafting.ts';
import { drawCards, packageKinds, type PackageKind, open, choicesOf } from './packs.stand-in.ts';
import {
  firstSeasonAlbum,
  season,
  albumName,
  coverOf,
  inTheirLanguage,
  printed,
  oldAlbum,
  collections,
  currentAlbum,
  setsIn,
  stickersIn,
  clanSetIn,
  typeOf,
  hasShinyVersion,
  shinyVersion,
  setId,
  cardId,
  cardsIn,
  evolvingCard,
  cardWith,
  isKnown,
  known,
  upcomingAlbum,
  shown,
  isTraded,
} from './seasons.stand-in.ts';
import { AlbumCollectionServer, type AlbumData, CollectiblesServer } from './server.ts';

/**
 * A card takes the colour at its set's place plus its own, modulo the 7 colours, so neighbours
 * differ. Place 2 and card 6 give 8 % 7 = 1, the green one.
 */
const frames = ['#ffbe2e', '#4cc26a', '#ff6f9f', '#4aa4f4', '#a46af0', '#ff8a3c', '#27bdb4'];

/** The three wheels that spare cards turn, and what special cards are worth there. */
export function craftingOffer(player: Player, albumId: number): Sent<CraftingWheels> {
  // The biggest wins scale with this stake: at 1000, the three wheels pay at most 3000, 12000 and
  // 40000.
  const stake = stakeOf(player, known(albumId));
  const isFull = roundOf(player, albumId).isComplete;
  // The id of a wheel is its position in the list of prices, and also picks its factor from [3,
  // 12, 40], so both lists must stay equally long and in the same order. Wheel 0 takes no special
  // cards, and wheel 2 alone has wild cards and packages to choose. A gold card of rareness 5 adds
  // 5 * 2 = 10 percent.
  return {
    wheels: [25, 75, 180].map((starsCount, id) => ({
      id,
      starsCount,
      maxWin: stake * [3, 12, 40][id]!,
      cardsAvailable: id > 0,
      isWildAvailable: id === 2,
      isChoosePackageAvailable: id === 2,
      amountChoosePackageWedges: id === 2 ? 3 : 0,
      finishedAlbumBenefitPercent: isFull ? 25 : 0,
    })),
    startTimestampUtc: 0,
    cardBenefits: cardsIn(albumId)
      .filter(({ type }) => type === 'GOLD' || type === 'SHINY')
      .map(({ id, rareness }) => ({ cardId: id, rareness, percent: rareness * 2 })),
    cardRarenessTypeMultipliers: { ACE: 2, SHINY: 3 },
  };
}

/**
 * What both brief and archive tell of an album. It needs at least one round, as the last one is
 * read without a check. Rounds count from 1, so the number of rounds is also the number of the
 * latest: two rounds give iteration 2.
 */
function infoOf(player: Player, albumId: number): Sent<AlbumData> {
  const rounds = roundsOf(player, albumId);
  // The current album alone is OPENED and has time left; for the others the time is 0, whether
  // they are upcoming or over.
  const isCurrent = albumId === currentAlbum();
  return {
    id: albumId,
    iteration: rounds.length,
    state: isCurrent ? ['STARTED', 'OPENED'] : albumId === upcomingAlbum() ? ['UPCOMING'] : ['STARTED'],
    millisecondsToClose: isCurrent ? seasonAt(season).endsAt - clock.now() : 0,
    uniqueCardsCollected: collected(rounds.at(-1)!),
    maxReachedIteration: rounds.length,
    maxIterationCount: roundsOfAlbum,
    completed: rounds.at(-1)!.isComplete,
    albumType: 'REGULAR',
    collectionId: albumId === oldAlbum ? 1 : 2,
    iterationStrategy: 'LIMITED',
    milestones: albumId === oldAlbum ? [{ id: '1' }] : [{ id: '1' }, { id: '2' }],
    totalCards: cardsIn(albumId).length,
  };
}

/** Also the one of the last season, whether or not the player has a card of it. */
const albumsFor = (player: Player) => [...new Set([...albumsWith(player), currentAlbum() - 1])].filter(isKnown);

/**
 * The handlers of three servers in one object. Answers are worked out anew from the player's
 * rounds and packages at each request, so what seen, give and choose change can show up in the
 * next answer.
 */
export const albumsStandIn = {
  ...standIn(CollectiblesServer, {
    // The upcoming album has to be listed: when the server refuses its state, the store looks here
    // to learn that it is merely not open yet, and shows it empty.
    brief: (player) => ({ albums: [...albumsWith(player), upcomingAlbum()].map((id) => infoOf(player, id)) }),
    // A negative iteration stands for the latest round: with two rounds, -1 becomes 2. Prizes are
    // split in two: coins go into reward, and slice(1) drops the first item from the bundle, so
    // the coins have to come first in a prize.
    config: (player, { albumId, iteration }) => ({
      id: shown(albumId),
      iteration: iteration < 0 ? roundsOf(player, albumId).length : iteration,
      name: albumName(albumId),
      backgroundAndCoverUrl: albumId === oldAlbum ? 'GlimCards/Album_11/{0}' : `GlimCards/Covers/{0}-${coverOf(albumId)}`,
      reward: getCoinsAmount(albumPrize(player, albumId)),
      bundleRewards: albumPrize(player, albumId).slice(1),
      evolutionRewards: albumId === oldAlbum ? [] : evolutionPrize(player, albumId),
      sets: setsIn(albumId).map((set, place) => {
        // The order of the keys in cards gives i, on which a card's id, type, stars and frame
        // depend. A card put in the middle would shift those of the cards behind it.
        const { name, tale, cover, cards } = printed(set);
        // For the type of the set the first match wins, and REGULAR is what remains. Places count
        // from 0, so branding in the old album starts with its third set. A card of 4 stars gleams
        // and is said to come in silver and gold packs, one of 3 stars does neither; in the shiny
        // set the hint names shiny packs whatever the stars.
        return {
          id: setId(albumId, place),
          name,
          titleLogoUrl: '',
          backgroundUrl: '',
          imageUrl: pictureOf(set, cover),
          isBranded: albumId === oldAlbum && place > 1,
          brandedBadgeUrl: albumId === oldAlbum && place > 1 ? 'ui/shield' : '',
          setType: set === shinySet ? 'SHINY' : set === stickersIn(albumId) ? 'STICKERS' : set === clanSetIn(albumId) ? 'CLAN' : 'REGULAR',
          setBenefitPercent: benefitOf(albumId, place),
          reward: getCoinsAmount(setPrize(player, albumId, place)),
          bundleRewards: setPrize(player, albumId, place).slice(1),
          evolutionReward: foilPrizeOfSet(player, albumId, place),
          cards: Object.entries(cards).map(([icon, name], i) => ({
            id: cardId(albumId, place, i),
            type: typeOf(albumId, set, i),
            name,
            rareness: stars[i]!,
            imageUrl: pictureOf(set, icon),
            maskImageUrl: '',
            tradingChannels: isTraded({ rareness: stars[i]!, type: typeOf(albumId, set, i) }) ? ['FRIEND_GIFT', 'CLAN_WALL'] : [],
            didYouKnow: tale,
            frameColor: frames[(place + i) % frames.length]!,
            animationType: stars[i]! >= 4 ? 'GLEAM' : '',
            isEvolutionCard: cardId(albumId, place, i) === evolvingCard(albumId),
            isShinable: hasShinyVersion({ albumId, type: typeOf(albumId, set, i), rareness: stars[i]! }),
            howToGet: inTheirLanguage(
              set === shinySet ? 'Comes in shiny packs.' : stars[i]! > 3 ? 'Comes in silver and gold packs.' : 'Comes in every pack.',
            ),
          })),
        };
      }),
    }),
    // Tells of the whole album, also of cards that the player lacks: these have no entry in the
    // round and get a count of 0.
    state(player, { albumId, iteration }) {
      const round = roundOf(player, shown(albumId), iteration);
      const evolving = evolvingCard(albumId);
      const cards = cardsIn(albumId).map((card) => {
        const { count = 0, isNew = false, shiny = 0, from } = round.cards[card.id] ?? {};
        // Compared with undefined, so that a sender with the id 0 is still looked up. An unknown
        // sender or one without a picture gives an empty string.
        const contributorIconUrl = (from !== undefined && personWith(from)?.avatar) || '';
        // The shiny version goes by an id of its own, the card's id plus an offset, and is told
        // even at a count of 0. Cards that can't be shiny have none.
        const shinyVersionInfo = hasShinyVersion(card) ? { id: card.id + shinyVersion, count: shiny } : undefined;
        // Copies of the evolving card are its parts: three copies tell 3. In an album without such
        // a card no id matches, and the number stays 0.
        const evolutionCardPartCount = card.id === evolving ? count : 0;
        return { id: card.id, count, isNew, shinyVersionInfo, externalCardType: '', evolutionCardPartCount, contributorIconUrl };
      });
      const shiny = cardsIn(albumId).find(({ type }) => type === 'SHINY');
      // Locks the set of the first shiny card until the round has opened it. An album without
      // shiny cards locks nothing.
      const lockedSets = shiny && !round.isShinyOpen ? [shiny.setId] : [];
      return { isFirstMilestoneCompleted: round.isComplete, cards, lockedSets, lockedFoilSets: round.lockedFoilSets ?? [] };
    },
    seen(player, { albumId, cardIds }) {
      // The request names no round, so roundOf picks it. The mark is cleared on the entry itself,
      // and the store reads the state again afterwards.
      const { cards } = roundOf(player, known(albumId));
      // Ids of cards that the player doesn't have are passed over.
      for (const id of cardIds) if (cards[id]) cards[id].isNew = false;
      return {};
    },
    give(player, { friendId, cards }) {
      // Checked before takeCopies, so that a gift to nobody is refused while the player still has
      // the cards.
      if (!personWith(Number(friendId))) refuse(404, `There is no player ${friendId}.`);
      const friend = playerWith(Number(friendId)); // the others keep no albums
      // Turns counts into single cards, as sendCards takes a list: two of card 5 and one of card 9
      // become 5, 5, 9. The copies leave the player in the same step.
      const gifts = cards.flatMap(({ id, count }) => {
        const card = cardWith(id);
        takeCopies(player, card.albumId, [{ id, count }]);
        return range(count).map(() => card);
      });
      if (friend) sendCards(friend, gifts, 'GIFTING');
      noteCardsSent(player, friendId);
      return { isGiven: true };
    },
    packages: (player) => ({ packages: albumsOf(player).packages }),
    reveal: (player, { packageIds }) => ({ cards: packageIds.flatMap((id) => open(player, id)) }),
    packagesInfo: (player, { packageIds }) => ({
      packages: packageIds.flatMap((id) => {
        // An id may name a kind of package or one that the player holds; kinds are tried first.
        // Where neither is found, cardsCount is undefined and the id is left out of the answer.
        const { cardsCount, rareness } = packageKinds[id as PackageKind] ?? albumsOf(player).packages.find((one) => one.id === id) ?? {};
        if (!cardsCount) return [];
        // From rareness 4 on, one card of the package is gold: 6 cards are told as 1 GOLD and 5
        // SIMPLE, and at rareness 2 as 6 SIMPLE, since types with a count of 0 are dropped.
        const gold = rareness! >= 4 ? 1 : 0;
        const CardTypes = [
          { Type: 'GOLD', Count: gold },
          { Type: 'SIMPLE', Count: cardsCount - gold },
        ].filter(({ Count }) => Count > 0);
        const told = { PackageId: id, Rareness: rareness, Count: 1, TotalCount: cardsCount, CardTypes };
        return { id, rewards: [item(SkuId.GLIM_CARDS, { totalCount: cardsCount, topCard: { count: 1, rareness }, package: told })] };
      }),
    }),
  }),
  ...standIn(CraftingServer, {
    wheels: (player, { albumId }) => craftingOffer(player, albumId),
    tradables: () => ({ albumsWithTradables: [oldAlbum] }),
    choosePackage: (player) => ({ games: choicesOf(player).open.map((gameId) => ({ gameId })) }),
    // A game that was never offered, or whose choice is used up, has no packages.
    offeredPackages: (player, { gameId }) => ({
      packages: choicesOf(player).open.includes(gameId)
        ? ['winter', 'spring', 'summer'].map((season) => ({ packageId: season, prizeImageUrl: `GlimCards/SeasonPack/${season}` }))
        : [],
    }),
    choose(player, { gameId }) {
      const choices = choicesOf(player);
      // Asking twice for the same game brings cards once: the first request takes the game from
      // the open ones, and the second ends here.
      if (!choices.open.includes(gameId)) return {};
      choices.open = choices.open.filter((other) => other !== gameId);
      // The cards are drawn from the old album, whichever package was picked.
      sendCards(player, drawCards(player, oldAlbum, 4, 4), 'REWARD');
      return {};
    },
  }),
  ...standIn(AlbumCollectionServer, {
    // The current album is left out, as it isn't over. The store drops those that it knows from
    // brief.
    archive: (player) => ({
      albums: albumsFor(player)
        .filter((id) => id !== currentAlbum())
        .map((id) => infoOf(player, id)),
    }),
    // Replaces collection 2, the one that infoOf names for albums other than the old one. The key
    // is there even with an empty list, so the store takes the answer as complete and keeps it for
    // the session.
    collections: (player) => ({
      collections: { ...collections, 2: albumsWith(player).filter((id) => id !== oldAlbum) },
    }),
  }),
};

/**
 * A function, so that the current album is looked up at the call and not when the module loads.
 * The name and the cardIds field must match what limitedCards in the store reads.
 */
const withShinySet = () => {
  const shiny = cardsIn(currentAlbum()).filter(({ type }) => type === 'SHINY');
  return [{ name: `LimitedCards_${currentAlbum()}`, kind: 'OBJECT', data: { cardIds: shiny.map(({ id }) => id) } } as const];
};
/**
 * The store finds the words for a trigger by these names, so a new trigger needs an entry here to
 * have a text.
 */
const reasons = ['SPIN', 'MISSION', 'GIFTING', 'REWARD', 'LEVEL_UP', 'PURCHASE'];

operators({
  on: ['glimCardsAlbumGalleryV2', 'unlockShinySets'],
  config: { clan_album: { login_trigger_time: 4000 }, collectibles: { minimum_supported_album_with_completion_bonus: firstSeasonAlbum } },
  settings: {
    // An album missing from this list gets the plain skin from getAlbumSkin, with an error in the
    // log.
    GLIM_CARDS: (player) => ({
      glimCardsAlbumSkins: albumsFor(player).map((albumId) => {
        // The old album has the four extras off, just like the plain skin.
        const isOfSeason = albumId !== oldAlbum;
        return {
          albumId,
          isMilestonesProgressBarSupported: isOfSeason,
          isPossibleShinyCardIndicationEnabled: isOfSeason,
          isShinyCardInfoEnabled: isOfSeason,
          isEnhancementSupported: isOfSeason,
        };
      }),
    }),
  },
  messages: [
    {
      id: 'album-banner',
      priority: 1,
      url: 'ui/wheel',
      title: 'album_banner',
      data: { type: 'albumGalleryBanner', action: 'OPEN_WHEEL_OF_STARSV_2' },
    },
  ],
  assets: {
    collectibles_trigger_texts: reasons.map((reason) => text(reason, `cards_from_${reason}`)),
    collectibles_limited_cards: withShinySet,
  },
});
