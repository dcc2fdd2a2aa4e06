import { feature } from '../../framework/feature.ts';
import { fill } from '../../framework/screen/outlets.ts';
import { RegulationDisclaimerOutlet } from '../../framework/toolkit/regulation.ts';
import { build, sceneView } from '../../framework/views/view.ts';

const Disclaimer = sceneView('LootBoxRegulation/sceneDisclaimer.object', {});

/** What the law asks for on screens that sell. Some countries want only this, others only the mark at boxes with unknown content. */
export default feature({ always: [fill(RegulationDisclaimerOutlet, (host, node) => build(host, Disclaimer, node))] });
