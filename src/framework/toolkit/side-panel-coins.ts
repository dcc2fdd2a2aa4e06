import { settle } from '../../engine/layout/layout.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { par, play } from '../../runtime/steps.ts';
import { AsyncSemaphore } from '../../runtime/turns.ts';
import { flyCoins } from '../motion/coins.ts';
import { count } from '../motion/motion.ts';
import { build, label, sceneView, states } from '../views/view.ts';

const CoinsFly = sceneView('FeatureToolkit/SidePanel/sceneCoinsFly.object', { all: states('coinsFly', 'show'), amount: label('coinsTxt') });

const flights = perSession(() => new AsyncSemaphore(1));

/** Shows coins that were won in a machine's side panel, and lets them fly to the balance. Those of all features take turns. */
export async function playSidePanelCoinsFly(host: Host, coinsAmount: number, panel?: SceneNode): Promise<void> {
  const fly = async (me: Host) => {
    const view = await build(me, CoinsFly, panel);
    settle(view.all.game); // the coins begin where it stands
    await Promise.all([me.animate(par(play(view.all, 'show'), count(view.amount, 0, coinsAmount, 600))), flyCoins(me, view.all)]);
  };
  await host.get(flights).run(host, () => host.run(fly));
}
