import type { SceneNode } from '../../../engine/nodes/node.ts';
import { tutorial } from '../../../framework/tutorial/tutorial.ts';
import { isServed } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { GlimBucks } from '../../../store/bucks/api.ts';
import { SkuId } from '../../../store/rewards/api.ts';
import { inboxGroups } from './groups.ts';

export const tutorialType = 'inbox-page';

export const firstVisitTutorial = (host: Host): Promise<boolean> =>
  tutorial(host, tutorialType, 'Local', [
    { text: words(host, 'inbox_ruleCollect'), highlight: ['collectPage'] },
    { text: words(host, 'inbox_ruleSend'), highlight: ['inboxTabs'] },
  ]);

/** The first bucks come as a gift, and are explained where they wait. */
export async function explainBucks(host: Host, page: SceneNode): Promise<void> {
  const [first] = inboxGroups(host);
  const hasBucks = first?.items.some((item) => item.dataSourceType === 'BONUS' && item.main.skuId === SkuId.GLIM_BUCKS);
  const collectAll = page.find('collectAllBtn');
  if (hasBucks && collectAll?.visible && isServed(host, GlimBucks.onboard)) await host.ask(GlimBucks.onboard, { collectAll });
}
