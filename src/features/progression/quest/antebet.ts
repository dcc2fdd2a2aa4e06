import type { SceneNode } from '../../../engine/nodes/node.ts';
import { build, button, counted, label, sceneView, states, type View } from '../../../framework/view.ts';
import { isQuestEdition, Machine } from '../../../machine/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { logAntebetActivationEvent } from '../../app/antebet/api.ts';
import { setQuestAntebet, shownQuest } from './state.ts';

export const anteBetParts = {
  anteBet: counted(button('anteBetBtn')),
  anteBetLook: states('anteBetLook', 'off', 'on'),
  anteBetSwitch: states('anteBetSwitch', 'off', 'on'),
  anteBetText: label('anteBetTxt'),
};
export const AnteBet = sceneView('GlimQuestV3/FeatureWidget/sceneAntebet.object', anteBetParts);

/** A switch that follows the server. The open machine asks for its bets anew. */
export function anteBetSwitch(host: Host, view: View<typeof anteBetParts>, source: 'machine' | 'enter_screen'): void {
  const quest = host.get(shownQuest);
  quest.watch(host, (state) => {
    if (!state) return;
    const { enabled, raise } = state.anteBet;
    view.anteBetLook.state = view.anteBetSwitch.state = enabled ? 'on' : 'off';
    const percent = Math.round(100 * raise);
    view.anteBetText.text = source === 'machine' ? words(host, 'quest_anteBetShort', percent) : words(host, 'quest_anteBet', percent);
  });
  host.on(view.anteBet.tapped, async () => {
    const isFeatureEnabled = !quest.value?.anteBet.enabled;
    if (!(await setQuestAntebet(host, { isFeatureEnabled }))) return;
    logAntebetActivationEvent(host, isFeatureEnabled, 'quest', source);
    host.publish(Machine.reloadBets);
  });
}

/** Above the bet of a quest machine. */
export async function machineAnteBet(host: Host, into: SceneNode): Promise<void> {
  const open = await host.ask(Machine.current);
  if (open && isQuestEdition(open.machine)) anteBetSwitch(host, await build(host, AnteBet, into), 'machine');
}
