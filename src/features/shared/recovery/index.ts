import { feature } from '../../../framework/feature.ts';
import { holdInterruptions } from '../../../framework/screen/interrupt.ts';
import type { Host } from '../../../runtime/host.ts';
import { insist } from '../../../runtime/insist.ts';
import { latest } from '../../../runtime/turns.ts';
import { Recovery } from './api.ts';
import { RecoveryServer } from './server.ts';

/** Of several who ask at once all hear the newest list, and only once. Who asks ends the question before, and so insists on the answer. */
function tellWhatIsUnfinished(host: Host): Promise<void> {
  const tell = latest(host, async (me) => me.publish(Recovery.publishRecoverableTypes, await me.ask(RecoveryServer.unfinished)));
  const ask = () =>
    insist(host, () => {
      const release = holdInterruptions(host, 'reward'); // or an offer would be first, only because it was known first
      return tell().finally(release);
    });
  host.on(Recovery.requestRecoveryFeaturesUpdate, ask);
  return ask();
}

export default feature({ always: [tellWhatIsUnfinished] });
