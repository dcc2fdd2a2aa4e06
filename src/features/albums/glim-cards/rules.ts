/** How the albums are played: rules to read. */

import { themes } from '../../../framework/look/theme.ts';
import { InfoPages, rulesPage } from '../../../framework/toolkit/info-pages.ts';
import type { Host } from '../../../runtime/host.ts';
import { clamp } from '../../../runtime/numbers.ts';
import { words } from '../../../runtime/words.ts';
import { isFirstGeneration } from './album.ts';
import { getAlbumsByCollection } from './store.ts';

const groups = {
  packs: ['GlimCards/Pack/GOLD', 'ui/cards', 'ui/star'],
  sets: ['ui/scroll', 'ui/chest', 'ui/trophy'],
  spares: ['GlimCards/Card/mark-possibleShiny', 'ui/bag', 'ui/calendar'],
} as const;
type Group = keyof typeof groups;

/** Cards of the old albums don't come on foil. */
async function hasFoil(host: Host, collectionId: number): Promise<boolean> {
  const albumIds = (await host.attempt(getAlbumsByCollection(host, collectionId))) ?? [];
  return albumIds.length === 0 || !albumIds.every(isFirstGeneration);
}

/** `startGroup`: which of the tabs is open first. */
export async function showRules(
  host: Host,
  { collectionId = -1, startGroup = 0 }: { collectionId?: number; startGroup?: number },
): Promise<void> {
  const leftOut = (await hasFoil(host, collectionId)) ? undefined : 'rules_spares_0';
  const rulesOf = (group: Group) =>
    groups[group].map((icon, i) => ({ icon, key: `rules_${group}_${i}` })).filter(({ key }) => key !== leftOut);
  const tabs = (Object.keys(groups) as Group[]).map((group) => ({
    name: words(host, `rules_${group}`),
    pages: [rulesPage(...rulesOf(group).map(({ icon, key }) => ({ icon, text: words(host, key) })))],
  }));
  await host.show(InfoPages, {
    title: words(host, 'rules_title'),
    theme: themes.night,
    tabs,
    initialTab: clamp(startGroup, 0, tabs.length - 1),
  });
}
