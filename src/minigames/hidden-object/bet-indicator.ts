import type { SceneNode } from '../../engine/nodes/node.ts';
import { hasFlag } from '../../framework/feature.ts';
import { build, label, progress, sceneView, states } from '../../framework/views/view.ts';
import { aboveBetFeature } from '../../machine/above-bet-panel/api.ts';
import type { Host } from '../../runtime/host.ts';
import { words } from '../../runtime/words.ts';
import { followBet } from './beside.ts';
import { whileFeatureRuns } from './service.ts';

const Indicator = sceneView('HO/BetIndicator/sceneBetIndicator.object', {
  look: states('betIndicatorLook', 'raise', 'eligible'),
  text: label('betIndicatorTxt'),
  bar: progress('betIndicatorBar'),
});

async function indicator(host: Host, into: SceneNode): Promise<void> {
  const view = await build(host, Indicator, into);
  await followBet(host, ({ isEligible, fill }) => {
    view.look.state = isEligible ? 'eligible' : 'raise';
    view.text.text = words(host, isEligible ? 'hiddenObject_betBrings' : 'hiddenObject_raiseBet');
    view.bar.value = fill / 100;
  });
}

/** Above the bet: whether it is high enough for things, and how many it may bring. */
export const betIndicator = (visit: Host): unknown =>
  hasFlag(visit, 'hiddenObjectsBetIndicator') &&
  whileFeatureRuns(visit, (host) => aboveBetFeature({ featureName: 'hidden-object-ryb-v2', content: indicator })(host));
