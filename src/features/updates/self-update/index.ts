import { feature } from '../../../framework/feature.ts';
import { whileAnswered } from '../../../runtime/bus.ts';
import { type Host, IFrames } from '../../../runtime/host.ts';
import { flag } from '../../../runtime/record.ts';
import { config } from '../../../runtime/settings.ts';
import { DynamicClient } from '../dynamic-client/api.ts';

const Settings = config({ KILL_SWITCH_ENABLED: flag });

/** No store updates this edition, so the operators can stop it until the player has. */
function killSwitch(host: Host): void {
  if (!host.get(Settings).KILL_SWITCH_ENABLED) return;
  whileAnswered(host, DynamicClient.showForceUpdate, async (me) => {
    for (;;) {
      await me.ask(DynamicClient.showForceUpdate, { reason: 'KILL_SWITCH' });
      await me.next(me.get(IFrames)); // a popup that can't be shown must not freeze the game
    }
  });
}

export default feature({ always: [killSwitch] });
