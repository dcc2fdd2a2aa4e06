import { hasFlag } from '../../../framework/feature.ts';
import { build, holder, sceneView } from '../../../framework/views/view.ts';
import { aboveBetFeature } from '../../../machine/above-bet-panel/api.ts';
import { isSidePanelActive } from '../../../machine/side-panel/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { stateSwitch } from '../../../runtime/observable.ts';
import { isFeatureTurnedOn } from './api.ts';
import { isInSeason } from './season.ts';

const VevuIcon = sceneView('GlimHeroes/GlimVevu/RaiseYourBetPanelV2/sceneVevuIcon.object', { item: holder('iconItem') });

/** Above the bet, while it is raised: that more of it finds more hero coins. */
export function heroesAboveBet(host: Host): void {
  if (isSidePanelActive(host) && hasFlag(host, 'AboveBetPanelV2')) return;
  stateSwitch(host, host.get(isFeatureTurnedOn), async (me, isOn) => {
    if (isOn && (await isInSeason(me)))
      await aboveBetFeature({ featureName: 'GlimHeroes', content: (one, into) => build(one, VevuIcon, into) })(me);
  });
}
