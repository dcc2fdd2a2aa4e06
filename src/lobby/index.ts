import { feature } from '../framework/feature.ts';
import { fill } from '../framework/slots.ts';
import { Machine, MachineTopSlot } from '../machine/api.ts';
import { answer } from '../runtime/bus.ts';
import { Lobby } from './api.ts';
import { launch } from './launch.ts';
import { topPanel } from './top-panel.ts';

/** What of the lobby is there in machines, too. */
export default feature({
  always: [answer(Lobby, { launch }), fill(MachineTopSlot, (host, node) => topPanel(host, node, () => host.publish(Machine.leave, {})))],
});
