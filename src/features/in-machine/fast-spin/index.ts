/*
 * Puts the fast spin button into the machine's button slot and tells the machine whether to spin
 * fast. The choice is saved, and `choose` changes it, the button's look and the machine together.
 * The popup stands before the first choice only until the player has agreed once.
 */
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { feature } from '../../../framework/feature.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { fill } from '../../../framework/screen/outlets.ts';
import { build, button, closes, sceneView, states } from '../../../framework/views/view.ts';
import { Machines, MachineButtonSlot } from '../../../machine/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { flag } from '../../../runtime/record.ts';
import { neededSettings } from '../../../runtime/server/game-settings.ts';
import { saved } from '../../../runtime/settings.ts';
import { fastSpinGate, FastSpinSettings } from './model.ts';

const Choices = saved({ FastSpinEnabled: flag, FastSpinExplained: flag });

const FastSpinButton = sceneView('FastSpin/sceneButton.object', { button: button('fastBtn'), look: states('fastLook', 'off', 'on') });
const FastSpinPopup = popup('FastSpin/scenePopup@.object', { on: closes('onBtn', 'ON'), close: closes('closeBtn', 'CLOSE') });

/** The bolt beside the big button. Until the player has once said yes, it tells them first what it does. */
async function fastSpinButton(host: Host, into: SceneNode): Promise<void> {
  const [settings, open] = await Promise.all([host.ask(neededSettings('FAST_SPIN', FastSpinSettings)), host.ask(Machines.current)]);
  // Without settings, an open machine or leave from the gate there is no button, and nothing is
  // published.
  if (!settings || !open || !fastSpinGate(settings, open.machine)) return;

  const view = await build(host, FastSpinButton, into);
  const own = host.get(Choices);
  const choose = (isFast: boolean) => {
    own.FastSpinEnabled = isFast;
    view.look.state = isFast ? 'on' : 'off';
    host.publish(Machines.spinFast, { isFast });
  };
  // A new machine doesn't know the saved choice, so it is told before the first tap.
  choose(own.FastSpinEnabled);
  // Publishes directly instead of through `choose`, which would overwrite the saved choice and
  // make the next machine start slow.
  host.own(() => host.publish(Machines.spinFast, { isFast: false }));
  host.on(view.button.tapped, async () => {
    // Once explained, `||=` no longer opens the popup. Closing it leaves the note false, so the
    // next tap asks again; saying yes also switches fast spin over in the next line.
    own.FastSpinExplained ||= (await host.show(FastSpinPopup)) === 'ON';
    if (own.FastSpinExplained) choose(!own.FastSpinEnabled);
  });
}

export default feature({ always: [fill(MachineButtonSlot, fastSpinButton)] });
