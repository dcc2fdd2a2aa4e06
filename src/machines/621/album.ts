import { own, type Spin } from '../../machine/answer.ts';
import { flag, int, list, maybe, num, or, text as word } from '../../runtime/record.ts';

/** The scrapbook, as the server keeps it: pages of items that the player buys with the coins from the reels. */

export const rewardTypes = ['Coins', 'FreeSpins', 'Multiplier'] as const;
export type RewardType = (typeof rewardTypes)[number];

/** `value`: an amount, so many free spins, or by how much it multiplies the next reward. */
const reward = { type: word, value: num };
const page = { pageNumber: int, locked: flag, itemPrice: num, items: list({ position: int, reward: maybe(reward) }) };
const metaAlbum = own('metaAlbum', {
  balance: num,
  currentPage: or(int, 1),
  /** The next item is free, and its reward counts so many times. */
  lastRewardWasMultiplier: flag,
  pages: list(page),
});

export type Album = ReturnType<typeof metaAlbum>;
export type AlbumPage = Album['pages'][number];
export type AlbumItem = AlbumPage['items'][number];

export const albumOf = metaAlbum;
export const [firstPage, lastPage, itemsAPage] = [1, 4, 5];
export const buyRoute = 'metaAlbum/buy';

/** Spins need not tell of it: it stays as it was. */
export const keepAlbum = (spin: Spin): Partial<Spin> => {
  const known = spin.part['metaAlbum'] ?? spin.before?.part['metaAlbum'];
  return known === undefined ? {} : { part: { ...spin.part, metaAlbum: known } };
};

export const pageAt = ({ pages }: Album, pageNumber: number): AlbumPage =>
  pages.find((each) => each.pageNumber === pageNumber) ?? { pageNumber, locked: true, itemPrice: 0, items: [] };

/** The item of this page whose multiplier counts for the one that is bought next. */
export const multiplierOn = ({ lastRewardWasMultiplier }: Album, { items }: AlbumPage): AlbumItem | undefined =>
  lastRewardWasMultiplier ? items.find(({ reward }) => reward?.type === 'Multiplier') : undefined;
