/** Packs, what is in them, and how players come by them. */

import { clock } from '../../../runtime/clock.ts';
import { clamp, range } from '../../../runtime/numbers.ts';
import { Random } from '../../../runtime/random.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { unlockLevelOf } from '../../../stand-in/calendar.ts';
import { hears, LevelledUp, LoggedIn, Spun } from '../../../stand-in/events.ts';
import { grants } from '../../../stand-in/inventory.ts';
import { tell } from '../../../stand-in/people.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { days } from '../../../stand-in/time.ts';
import { albumsOf, roundOf, giveCards, sendCards } from './collection.stand-in.ts';
import { currentAlbum, type KnownCard, cardsIn, isKnown } from './seasons.stand-in.ts';
import { CardNotification, PackageOpened, type Receipt } from './server.ts';

const chance = new Random();

const weights = [0, 40, 28, 18, 10, 4];
/** Every third card is one that the player lacks, if chance finds one of its stars. The best card of a pack has at least `rareness` stars. */
export function drawCards(player: Player, albumId: number, count: number, rareness = 1, isShiny = false): KnownCard[] {
  const { cards } = roundOf(player, albumId);
  const all = cardsIn(albumId).filter(({ type }) => (type === 'SHINY') === isShiny);
  return range(count).map((i) => {
    const least = i === count - 1 ? clamp(rareness, 1, 5) : 1;
    const level = chance.weighted(weights.flatMap((weight, stars) => (stars >= least ? [[stars, weight] as const] : [])));
    const fitting = all.filter((card) => card.rareness === level);
    const missing = fitting.filter(({ id }) => !cards[id]);
    const card = (chance.chance(1 / 3) ? chance.pick(missing) : undefined) ?? chance.pick(fitting)!;
    return { ...card, isShiny: chance.chance(1 / 8) };
  });
}

export const packageKinds = {
  BRONZE: { cardsCount: 3, rareness: 1 },
  SILVER: { cardsCount: 4, rareness: 3 },
  GOLD: { cardsCount: 5, rareness: 4 },
  SHINY: { cardsCount: 1, rareness: 1 },
} as const;
export type PackageKind = keyof typeof packageKinds;

/** Puts a package into the player's hands, still closed. */
export function givePackage(player: Player, kind: PackageKind, triggerType: string, albumId = currentAlbum()): void {
  const albums = albumsOf(player);
  const id = String(albums.packagesSoFar++ + 1);
  albums.packages.push({ id, albumId, presentationType: kind, triggerType, ...packageKinds[kind] });
}

export function open(player: Player, packageId: string): Receipt[] {
  const albums = albumsOf(player);
  const found = albums.packages.find(({ id }) => id === packageId);
  if (!found) return albums.opened[packageId] ?? refuse(404, `The player has no package ${packageId}.`);
  const { albumId, cardsCount, rareness, presentationType, triggerType } = found;
  const cards = drawCards(player, albumId, cardsCount, rareness, presentationType === 'SHINY');
  albums.packages = albums.packages.filter((other) => other !== found);
  tell(player, PackageOpened, { albumId }, { confirm: false });
  const about = { packageId, packagePresentationType: presentationType, triggerType };
  return (albums.opened[packageId] = giveCards(player, cards, about));
}

const kindFor = (rareness: number): PackageKind => (rareness >= 4 ? 'GOLD' : rareness >= 3 ? 'SILVER' : 'BRONZE');
const albumIn = (data: { readonly [field: string]: unknown }) => {
  const albumId = Number((data['parameters'] as { albumId?: unknown } | undefined)?.albumId ?? data['albumId']);
  return isKnown(albumId) ? albumId : currentAlbum();
};

grants(SkuId.CARD_PACK, (player, data) => {
  for (let i = 0; i < (data.amount ?? 1); i++) givePackage(player, kindFor(Number(data['rareness'] ?? 1)), 'REWARD', albumIn(data));
});
grants(SkuId.CARD_PACKAGE, (player, { packageId }) =>
  givePackage(player, String(packageId) in packageKinds ? (packageId as PackageKind) : 'BRONZE', 'REWARD'),
);
/** These come without a wrapper. */
grants(SkuId.GLIM_CARDS, (player, data) => {
  const { count = 1, rareness = 1 } = (data['topCard'] ?? {}) as { count?: number; rareness?: number };
  const total = Math.max(Number(data['totalCount'] ?? data.amount ?? 1), count);
  const albumId = albumIn(data);
  const best = range(count).flatMap(() => drawCards(player, albumId, 1, rareness));
  sendCards(player, [...drawCards(player, albumId, total - count), ...best], 'REWARD');
});
grants(SkuId.SHINY_CARD, (player, data) => sendCards(player, drawCards(player, currentAlbum(), data.amount ?? 1, 1, true), 'REWARD'));

const firstLevel = unlockLevelOf(segments.COLLECTIBLES);
const spinsForCards = 60;

const levelsForChoice = 25;
export const choicesOf = keeps('packChoices', () => ({ open: [] as string[], soFar: 0 }));
/** The player may choose one of three packs for the old album. */
export const giveChoice = (player: Player): number => choicesOf(player).open.push(String(++choicesOf(player).soFar));

hears(LevelledUp, (player, { level }) => {
  if (level > firstLevel && level % levelsForChoice === 0) giveChoice(player);
  if (level === firstLevel) for (const kind of ['BRONZE', 'SILVER', 'GOLD'] as const) givePackage(player, kind, 'WELCOME');
  else if (level > firstLevel) givePackage(player, level % 10 === 0 ? 'GOLD' : level % 5 === 0 ? 'SILVER' : 'BRONZE', 'LEVEL_UP');
});
/** One for each day on which they play. */
hears(LoggedIn, (player) => {
  const albums = albumsOf(player);
  if (player.level < firstLevel || clock.now() < albums.freePackageAt) return;
  albums.freePackageAt = clock.now() + days(1);
  givePackage(player, chance.chance(0.3) ? 'SHINY' : 'SILVER', 'DAILY');
});
/** Apart from the albums, which would be looked through after each spin. */
const spinsOf = keeps('spinsForCards', () => ({ count: 0 }));
hears(Spun, (player, { kind }) => {
  if (kind !== 'spin' || player.level < firstLevel || ++spinsOf(player).count % spinsForCards !== 0) return;
  const cards = drawCards(player, currentAlbum(), 2);
  const held = roundOf(player, currentAlbum()).cards;
  if (cards.some(({ id, isShiny }) => !held[id] || isShiny)) return sendCards(player, cards, 'SPIN');
  const receipts = giveCards(player, cards, { triggerType: 'SPIN' });
  const AffectedCards = receipts.map(({ cardId: CardId }, i) => ({ CardId, CardType: cards[i]!.type, Count: 1, IsNew: false }));
  tell(player, CardNotification, { TriggerType: 'SPIN', AffectedCards });
});
