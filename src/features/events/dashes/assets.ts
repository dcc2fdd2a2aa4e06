import { Pictures } from '../../../framework/views/pictures.ts';
import { fetchAssets } from '../../../framework/views/view.ts';
import { dynamicAssets } from '../../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../../runtime/host.ts';
import { text } from '../../../runtime/record.ts';
import { config } from '../../../runtime/settings.ts';
import type { TimeChallenge } from '../time-challenges/api.ts';
import type { Challenges } from './challenges/model.ts';

/** What a part of the dashes needs before it is shown. */
interface DashesAssets {
  readonly asset: 'ARENA' | 'INFO' | 'DASH_MAX_OFFER' | 'MACHINE_ICON';
  /** The package of its scenes. */
  readonly assetTag: string;
  /** Dynamic assets, and the pictures that are looked up in them. */
  readonly assetKeys: readonly string[];
  readonly assetImageKeys: readonly string[];
}

export const challengeAssets = ({ regular, power }: Challenges): DashesAssets => ({
  asset: 'ARENA',
  assetTag: 'Dashes',
  assetKeys: [...(regular.currentChallenge?.assetKeys ?? []), ...(power.currentChallenge?.assetKeys ?? [])],
  assetImageKeys: ['arena_gift_box', 'icon_gift_box', 'arena_power_gift_box', 'icon_power_gift_box'],
});

const Settings = config({ DASHES_DASHES_BAR_ASSET_ID: text });
/** What the operators have put together for the pass of a season. */
export const barAssetId = (host: Host): string => host.get(Settings).DASHES_DASHES_BAR_ASSET_ID;

const MAXIMUM_PAGES_COUNT = 5;
const INFO_PAGE_TEMPLATE = 'info_page_{0}';
/** The pictures of the first pages, or of as many as there can be. */
const infoPagesList = (count = 0): string[] =>
  Array.from({ length: count || MAXIMUM_PAGES_COUNT }, (_, i) => INFO_PAGE_TEMPLATE.replace('{0}', String(i + 1)));
export const infoAssets = (assetId: string): DashesAssets => ({
  asset: 'INFO',
  assetTag: 'Dashes',
  assetKeys: [assetId],
  assetImageKeys: infoPagesList(),
});
/** The picture beside the price of a better track: where one is offered, and where there are two. */
export const maxPictures = { alone: 'DashesMaxInfo', PAID: 'dash_max_offer_small', PAID_PLUS: 'dash_max_offer_medium' } as const;
export const dashMaxOfferAssets = (assetId: string): DashesAssets => ({
  asset: 'DASH_MAX_OFFER',
  assetTag: 'Dashes',
  assetKeys: [assetId],
  assetImageKeys: Object.values(maxPictures),
});

/** Of the super dash beside them. */
export const superChallengeAssets = (challenge: TimeChallenge | undefined): DashesAssets => ({
  asset: 'ARENA',
  assetTag: 'Dashes',
  assetKeys: [...(challenge?.assetKeys ?? []), ...(challenge?.mission?.assetKeys ?? [])],
  assetImageKeys: ['arena_gift_box', 'icon_gift_box'],
});

async function loadPictures(host: Host, { assetKeys, assetImageKeys }: DashesAssets): Promise<void> {
  const ids = assetKeys.filter(Boolean);
  const assets = (ids.length > 0 && (await host.attempt(host.get(dynamicAssets).get(ids)))) || [];
  const pictures = assets.flatMap((asset) => assetImageKeys.flatMap((name) => asset?.media(name) ?? []));
  await Promise.all(pictures.map((address) => host.attempt(host.get(Pictures).get(address, host))));
}

/** Nobody waits longer for a season's pictures: the game's own stand in their place until they come. */
const picturesTimeoutMs = 1500;

/** Answers whether it can be shown. */
export async function loadAssets(host: Host, assets: DashesAssets): Promise<boolean> {
  const pictures = Promise.race([loadPictures(host, assets), host.delay(picturesTimeoutMs)]);
  const [canShow] = await Promise.all([fetchAssets(host, assets.assetTag), pictures]);
  return canShow;
}
