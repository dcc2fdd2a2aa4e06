import { hasFlag } from '../../../framework/feature.ts';
import { build, holder, sceneView } from '../../../framework/views/view.ts';
import { aboveBetFeature } from '../../../machine/above-bet-panel/api.ts';
import { isSidePanelActive } from '../../../machine/side-panel/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { stateSwitch } from '../../../runtime/observable.ts';
import { isFeatureTurnedOn } from './api.ts';
import { inSeason } from './season.ts';

const VevuIcon = sceneView('GlimHeroes/GlimVevu/RaiseYourBetPanelV2/sceneVevuIcon.object', { item: holder('iconItem') });

/** Above the bet, while it is raised: that more of it finds more hero coins. */
export function heroesAboveBet(host: Host): void {
  if (isSidePanelActive(host) && hasFlag(host, 'AboveBetPanelV2')) return;
  const moreCoins = aboveBetFeature({ featureName: 'GlimHeroes', content: (me, into) => build(me, VevuIcon, into) });
  stateSwitch(host, host.get(isFeatureTurnedOn), (me, isOn) => isOn && inSeason(me, moreCoins));
}
