import type { Theme } from '../../../framework/look/theme.ts';
import { InfoPages, pagesOfAsset, rulesPage } from '../../../framework/toolkit/info-pages.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';

interface GameRules {
  /** The dynamic asset in which the operators may put pages of the season: its pictures `info_page_1` and so on. */
  readonly assetId: string;
  readonly title: string;
  readonly theme: Theme;
  /** A picture and the key of a sentence; up to three. */
  readonly rules: readonly (readonly [icon: string, text: string])[];
}

/** How a game is played: the season's own pages, or else its rules. */
export async function showGameRules(host: Host, { assetId, title, theme, rules }: GameRules): Promise<void> {
  const own = await pagesOfAsset(host, { assetId, filter: (name) => name.startsWith('info_page') });
  const usual = rulesPage(...rules.map(([icon, text]) => ({ icon, text: words(host, text) })));
  await host.show(InfoPages, { title: words(host, title), theme, tabs: [{ pages: own.length > 0 ? own : [usual] }] });
}
