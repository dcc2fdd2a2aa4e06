import type { SceneNode } from '../../../engine/nodes/node.ts';
import { hasFlag } from '../../../framework/feature.ts';
import { showTimer, timerParts } from '../../../framework/views/kit-views.ts';
import { rows } from '../../../framework/views/rows.ts';
import { build, holder, label, sceneView } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { secondCurrencies } from '../../balance/currencies.ts';
import { bucksText } from '../popups.ts';
import { bucksBalance } from './server.ts';

const TimersWidget = sceneView('GlimBucks/Timers/sceneTimersWidget.object', {
  root: holder('timers'),
  bunches: holder('bunches'),
  hurry: holder('hurryTxt'),
  none: holder('noBunchesTxt'),
});
const Bunch = sceneView('GlimBucks/Timers/sceneBunch.object', { ...timerParts, amount: label('bunchTxt') });

/** Those that end first. */
const shownBunches = 3;

/** The widget lives as long as the node, not as the request that has brought it. */
export async function timersWidget(owner: Host, node: SceneNode): Promise<boolean> {
  if (!hasFlag(owner, 'glimBucksV2Timers')) return false;
  const host = owner.within(node.life);
  const balance = host.get(bucksBalance);
  await host.wait(balance.refresh());
  node.disposeChildren();
  const view = await build(host, TimersWidget, node);
  view.root.life.own(() => host.end());
  const bunches = rows(host, view.bunches, Bunch, (row, { amount, id: expirationTs }: { amount: number; id: number }, me) => {
    row.amount.text = bucksText(amount);
    showTimer(me, row, expirationTs);
  });
  balance.watch(host, (now) => {
    view.hurry.visible = Boolean(now?.total);
    view.none.visible = !view.hurry.visible;
    bunches.show(now?.bunches.slice(0, shownBunches).map(({ amount, expirationTs }) => ({ amount, id: expirationTs })) ?? []);
  });
  host.on(host.get(secondCurrencies).secondCurrencyChanged, ({ currencyId }) => currencyId === 'GLIM_BUCKS' && balance.refresh());
  return true;
}
