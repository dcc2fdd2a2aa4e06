/** How the albums are played: rules to read. */

import { themes } from '../../../framework/look/theme.ts';
import { InfoPages, rulesPage } from '../../../framework/toolkit/info-pages.ts';
import type { Host } from '../../../runtime/host.ts';
import { clamp } from '../../../runtime/numbers.ts';
import { words } from '../../../runtime/words.ts';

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
