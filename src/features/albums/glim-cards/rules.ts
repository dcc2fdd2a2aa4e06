/** How the albums are played: rules to read, and for each album pictures and a video that show it. */

import { hasFlag } from '../../../framework/feature.ts';
import { themes } from '../../../framework/look/theme.ts';
import { InfoPages, pagesOfAsset, rulesPage } from '../../../framework/toolkit/info-pages.ts';
import { dynamicAsset } from '../../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../../runtime/host.ts';
import { clamp, range } from '../../../runtime/numbers.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { words } from '../../../runtime/words.ts';
import { type AlbumInfo, isFirstGeneration } from './album.ts';
import { folderOfImages, withCacheId } from './images.ts';

const groups = {
  packs: ['ui/gift', 'ui/cards', 'ui/star'],
  sets: ['ui/scroll', 'ui/chest', 'ui/trophy'],
  spares: ['GlimCards/Card/mark-possibleShiny', 'ui/bag', 'ui/calendar'],
} as const;
type Group = keyof typeof groups;

/** `startGroup`: which of the tabs is open first. */
export async function showRules(host: Host, { startGroup = 0 }: { collectionId?: number; startGroup?: number }): Promise<void> {
  const tabs = (Object.keys(groups) as Group[]).map((group) => ({
    name: words(host, `rules_${group}`),
    pages: [rulesPage(...groups[group].map((icon, i) => ({ icon, text: words(host, `rules_${group}_${i}`) })))],
  }));
  await host.show(InfoPages, {
    title: words(host, 'rules_title'),
    theme: themes.night,
    tabs,
    initialTab: clamp(startGroup, 0, tabs.length - 1),
  });
}

const pageCount = 3;
/** The addresses of an album's pages, where the operators keep them. Players who are new to albums have pages of their own. */
export function tutorialUrls(host: Host, albumId: number, count = pageCount): string[] {
  const folder = hasFlag(host, segments.COLLECTIBLESFTUE) ? 'tutorial_ftue' : 'tutorial';
  return range(count).map((i) => withCacheId(host, `${folderOfImages(host)}/${folder}/tutorialPage0${i + 1}_${albumId}.png`));
}

export async function showTutorial(host: Host, { id }: Pick<AlbumInfo, 'id'>): Promise<void> {
  const assetId = `AlbumTutorial_${id}`;
  const [asset, drawn] = await Promise.all([host.ask(dynamicAsset(assetId)), pagesOfAsset(host, { assetId })]);
  const pages = drawn.length > 0 ? drawn : folderOfImages(host) ? tutorialUrls(host, id) : [];
  if (pages.length === 0) return showRules(host, { startGroup: isFirstGeneration(id) ? 1 : 0 });
  const [url] = asset?.namesOf('VIDEO').flatMap((name) => asset.media(name) ?? []) ?? [];
  await host.show(InfoPages, {
    title: words(host, 'rules_title'),
    theme: themes.night,
    tabs: [{ pages }],
    ...(url && { video: { regularUrl: url } }),
  });
}
