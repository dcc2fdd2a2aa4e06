/** The server's side: whose cards the heroes' boxes have brought, and which heroes they have won over. */

import { heroGameOf, playsHeroGame } from '../../../minigames/hero-games/stand-in.ts';
import { heroGameTypes } from '../../../minigames/heroes/server.ts';
import { holdLion, holdWolf } from '../../../minigames/heroes/stand-in.ts';
import { hears } from '../../../stand-in/events.ts';
import type { Item } from '../../../stand-in/inventory.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { hours } from '../../../stand-in/time.ts';
import { BoxOpened, boxesOf, PageFilled, pageCards, pagePrize, payPages } from '../../in-machine/in-game-store/stand-in.ts';
import { type Pet, PetBookServer } from './server.ts';

const [mostNews, highestLevel] = [24, 3];

/** Who joins when a set is full. */
const heroes = {
  knights: { heroId: 1, gameType: heroGameTypes.LION, hold: holdLion },
  mages: { heroId: 2, gameType: heroGameTypes.WOLF, hold: holdWolf },
} as const;
type SetName = keyof typeof heroes;
const setNames = Object.keys(heroes) as SetName[];

export const bookOf = keeps('petBook', () => ({
  levels: {} as Partial<Record<string, number>>,
  news: [] as Pet[],
  wild: [] as { guid: string; set: string }[],
  wildCount: 0,
}));
/** What the last wild card has brought: whoever has not heard it asks again. */
const appliedBy = keeps('petBookApplied', () => ({ guid: '', rewards: [] as readonly Item[] }));
export const levelOf = (player: Player, set: SetName): number => bookOf(player).levels[set] ?? 0;

hears(BoxOpened, (player, { store, contents }) => {
  const book = bookOf(player);
  if (store === 'HEROES') book.news = [...book.news, ...contents].slice(-mostNews);
});
/** A full set wins its hero over, or lets them grow. Duplicates bring a card that stands for any other. */
hears(PageFilled, (player, { page, isWithCrowns }) => {
  if (!(page in heroes)) return;
  const book = bookOf(player);
  if (isWithCrowns) book.wild.push({ guid: `wild-${player.id}-${++book.wildCount}`, set: page });
  else book.levels[page] = Math.min(highestLevel, levelOf(player, page as SetName) + 1);
});

for (const set of setNames) {
  const { heroId, gameType, hold } = heroes[set];
  playsHeroGame({
    heroId,
    gameType,
    coolDownMs: hours(8),
    isAvailable: (player) => levelOf(player, set) > 0,
    begin: (player) => hold(player, levelOf(player, set)),
  });
}

export const petBookStandIn = standIn(PetBookServer, {
  sets(player, { collectionSetNames }) {
    const [{ held }, book] = [boxesOf(player), bookOf(player)];
    return {
      sets: setNames
        .filter((name) => collectionSetNames?.includes(name) ?? true)
        .map((name) => {
          const { heroId, gameType } = heroes[name];
          const { activatable: canPlay, left: playsAgainAt } = heroGameOf(player, heroId);
          return {
            name,
            collections: Array.from({ length: pageCards }, (_, id) => ({ id, count: held[name]?.includes(id) ? 1 : 0 })),
            rewards: [pagePrize(player)],
            hero: { heroId, gameType, level: levelOf(player, name), canPlay, playsAgainAt },
          };
        }),
      news: book.news,
      rewards: book.wild.map(({ guid, set }) => ({ guid, rewardType: 'WILD_COLLECTION', info: { collectionSetName: set } })),
    };
  },
  newsSeen(player) {
    bookOf(player).news = [];
    return {};
  },
  applyReward(player, { guid, petId }) {
    const [book, { held }, last] = [bookOf(player), boxesOf(player), appliedBy(player)];
    if (guid === last.guid) return { isApplied: true, rewards: last.rewards };
    const reward = book.wild.find((one) => one.guid === guid);
    if (!reward) return { isApplied: false, rewards: [] };
    const cards = (held[reward.set] ??= []);
    if (cards.includes(petId) || !(petId >= 0 && petId < pageCards)) return refuse(409, `Card ${petId} of ${reward.set} is not missing.`);
    cards.push(petId);
    book.wild = book.wild.filter((one) => one !== reward);
    book.news.push({ Id: petId, CollectionSetName: reward.set, IsExtra: false, IsNew: true, IsDuplicate: false, IsMissed: false });
    Object.assign(last, { guid, rewards: payPages(player, 'HEROES') });
    return { isApplied: true, rewards: last.rewards };
  },
});
