/** What the operators have put together for the clans. */

import { dynamicAsset } from '../../../runtime/assets/dynamic-assets.ts';
import type { Ask, Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { int, list, maybe, must, text } from '../../../runtime/record.ts';
import { clansAssetsId } from './config.ts';
import { ClanLogoModel, ClansLogoModel } from './records.ts';

const log = logger('ClansAssets', Category.FEATURE);

const Logos = { items: maybe(list({ id: must(text), smallLogoUrl: text, mediumLogoUrl: text, bigLogoUrl: text, backgroundUrl: text })) };
const Navigation = { items: maybe(list({ type: text, name: text, position: int })) };
const SkuImages = { skuItems: list({ skuId: must(text), logoUrl: text }) };

const allAssets = (host: Host) => host.ask(dynamicAsset(clansAssetsId(host)));
const assets = (host: Host) => host.attempt(allAssets(host));

/** The crests that a clan can choose from, in the server's order. Fails when they can't be asked for. */
export const clanLogos: Ask<void, ClansLogoModel> = {
  async ask(host) {
    const items = (await allAssets(host))?.object('CLAN_LOGOS', Logos)?.items;
    if (items) return { items };
    log.error('ClansLogoModel items are null.');
    return ClansLogoModel.EMPTY;
  },
};
/** For screens that show a clan without its crest rather than not at all. */
export const logosOrNone = async (host: Host): Promise<ClansLogoModel> => (await host.attempt(host.ask(clanLogos))) ?? ClansLogoModel.EMPTY;
export const logoIn = ({ items }: ClansLogoModel, id: string): ClanLogoModel => items.find((logo) => logo.id === id) ?? ClanLogoModel.EMPTY;

export const navigationTypes = ['MYCLAN', 'WALL', 'BROWSING', 'FAQ', 'EDITPROFILE', 'TUTORIAL'] as const;
/** The pages of the clans. */
export type ClanNavigationType = (typeof navigationTypes)[number];
interface ClanNavigationItem {
  readonly type: ClanNavigationType;
  /** As the server calls it. */
  readonly name: string;
  readonly position: number;
}

/** Where the operators name none. */
export const usualNavigation: readonly ClanNavigationItem[] = navigationTypes.map((type, position) => ({ type, name: '', position }));

/** The entries of the navigation bar in their order, without those that this version doesn't know. */
export const clanNavigation: Ask<void, readonly ClanNavigationItem[]> = {
  async ask(host) {
    const items = (await assets(host))?.object('CLAN_NAVIGATION', Navigation)?.items;
    if (!items) log.error('Clan: ClanNavigationModel items are null.');
    return (items ?? [])
      .flatMap(({ type, ...item }) => {
        const known = navigationTypes.find((one) => one === type);
        return known ? [{ ...item, type: known }] : [];
      })
      .sort((a, b) => a.position - b.position);
  },
};

/** The pictures of reward items in the clans' own look, by SKU id. */
export const clanSkuLogoUrls: Ask<void, ReadonlyMap<string, string>> = {
  async ask(host) {
    const object = (await assets(host))?.object('SKU_IMAGE', SkuImages);
    if (!object) log.error(`Assets service for ClanAssetsId ClanAssetsId = ${clansAssetsId(host)} return null.`);
    return new Map(object?.skuItems.map(({ skuId, logoUrl }) => [skuId, logoUrl]));
  },
};
