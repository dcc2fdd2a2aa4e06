import { own, type Spin } from '../../machine/answer.ts';
import { isRecord, sent } from '../../machine/wire/forms.ts';
import { flag, int, list, maybe, num, or, reader, text } from '../../runtime/record.ts';

/** The scrapbook, as the server keeps it: pages of items that the player buys with the coins from the reels. */

const rewardTypes = ['Coins', 'FreeSpins', 'Multiplier'] as const;
export type RewardType = (typeof rewardTypes)[number];

/** `value`: an amount, so many free spins, or by how much it multiplies the next reward. */
const reward = { type: text, value: num };
const page = { pageNumber: or(int, 1), locked: flag, itemPrice: num, items: list({ position: int, reward: maybe(reward) }) };
/** Some servers say which page is open by its number, others send the whole page. */
const openPage = (raw: unknown, at?: string) => (isRecord(raw) ? reader(page)(raw, at) : or(int, 1)(raw, at));
const metaAlbum = own('metaAlbum', {
  balance: num,
  currentPage: openPage,
  /** The next item is free, and its reward counts so many times. */
  lastRewardWasMultiplier: flag,
  pages: list(page),
});

export function albumOf(spin: Spin) {
  const { currentPage: open, ...album } = metaAlbum(spin);
  if (typeof open === 'number') return { ...album, currentPage: open };
  const others = album.pages.filter(({ pageNumber }) => pageNumber !== open.pageNumber);
  return { ...album, currentPage: open.pageNumber, pages: [...others, open] };
}
/** Some answers tell nothing of it, and without pages nobody can read. */
export const hasAlbum = ({ part }: Spin): boolean => part['metaAlbum'] !== undefined;

export type Album = ReturnType<typeof albumOf>;
export type AlbumPage = Album['pages'][number];
export type AlbumItem = AlbumPage['items'][number];

export const [firstPage, lastPage, itemsAPage] = [1, 4, 5];
export const buyRoute = 'metaAlbum/buy';

const toldAlbum = own('metaAlbum', sent);
/** Answers need not tell of it, or only of a part, such as the balance or the open page: the rest stays as it was. */
export const keepAlbum = (spin: Spin): Partial<Spin> => {
  const { before } = spin;
  if (!before || !hasAlbum(before)) return {};
  if (!hasAlbum(spin)) return { part: { ...spin.part, metaAlbum: before.part['metaAlbum'] } };
  const told = Object.entries(toldAlbum(spin)).filter(([, value]) => value !== undefined && value !== null);
  const album = albumOf({ ...spin, part: { metaAlbum: { ...toldAlbum(before), ...Object.fromEntries(told) } } });
  const others = albumOf(before).pages.filter(({ pageNumber }) => !album.pages.some((each) => each.pageNumber === pageNumber));
  return { part: { ...spin.part, metaAlbum: { ...album, pages: [...others, ...album.pages] } } };
};

export const pageAt = ({ pages }: Album, pageNumber: number): AlbumPage =>
  pages.find((each) => each.pageNumber === pageNumber) ?? { pageNumber, locked: true, itemPrice: 0, items: [] };

/** The item of this page whose multiplier counts for the one that is bought next. */
export const multiplierOn = ({ lastRewardWasMultiplier }: Album, { items }: AlbumPage): AlbumItem | undefined =>
  lastRewardWasMultiplier ? items.find(({ reward }) => reward?.type === 'Multiplier') : undefined;
