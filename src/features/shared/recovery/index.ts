import { feature } from '../../../framework/feature.ts';
import { holdInterruptions } from '../../../framework/screen/interrupt.ts';
import type { Host } from '../../../runtime/host.ts';
import { restarting } from '../../../runtime/insist.ts';
import { Recovery } from './api.ts';
import { RecoveryServer } from './server.ts';

/** Of several who ask at once, or during an outage, all hear the newest list, and only once. */
function tellWhatIsUnfinished(host: Host): Promise<void> {
  const ask = restarting(host, async (me) => {
    const release = holdInterruptions(me, 'reward'); // or an offer would be first, only because it was known first
    try {
      me.publish(Recovery.publishRecoverableTypes, await me.ask(RecoveryServer.unfinished));
    } finally {
      release();
    }
  });
  host.on(Recovery.requestRecoveryFeaturesUpdate, ask);
  return ask();
}

export default feature({ always: [tellWhatIsUnfinished] });
