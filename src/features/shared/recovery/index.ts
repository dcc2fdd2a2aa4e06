import { feature } from '../../../framework/feature.ts';
import { holdInterruptions } from '../../../framework/screen/interrupt.ts';
import type { Host } from '../../../runtime/host.ts';
import { Observable, stateSwitch } from '../../../runtime/observable.ts';
import { Recovery } from './api.ts';
import { RecoveryServer } from './server.ts';

/** Each question takes the place of the one before: of several who ask, also during an outage, all hear the newest list, and only once. */
function tellWhatIsUnfinished(host: Host): void {
  const questions = new Observable(1);
  host.on(Recovery.requestRecoveryFeaturesUpdate, () => void questions.value++);
  stateSwitch(host, questions, async (me) => {
    const release = holdInterruptions(me, 'reward'); // or an offer would be first, only because it was known first
    try {
      me.publish(Recovery.publishRecoverableTypes, await me.ask(RecoveryServer.unfinished));
    } finally {
      release();
    }
  });
}

export default feature({ always: [tellWhatIsUnfinished] });
