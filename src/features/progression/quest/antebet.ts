import type { SceneNode } from '../../../engine/nodes/node.ts';
import { requestWithRetry } from '../../../framework/toolkit/popups.ts';
import { showTip } from '../../../framework/toolkit/tooltip.ts';
import { build, button, counted, label, sceneView, states, type View } from '../../../framework/views/view.ts';
import { noticeTurn } from '../../../framework/widgets/notices.ts';
import { AboveBetPanelEvents, aboveBetFeature, betPanelSettings } from '../../../machine/above-bet-panel/api.ts';
import { isQuestEdition, Machines } from '../../../machine/api.ts';
import { hours } from '../../../runtime/durations.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { antebetShowState, loadAntebetSettings, logAntebetActivationEvent, showAntebetPopup } from '../../in-machine/antebet/api.ts';
import { setQuestAntebet, shownQuest } from './state.ts';

export const anteBetParts = {
  anteBet: counted(button('anteBetBtn')),
  anteBetLook: states('anteBetLook', 'off', 'on'),
  anteBetSwitch: states('anteBetSwitch', 'off', 'on'),
  anteBetText: label('anteBetTxt'),
};
const AnteBet = sceneView('GlimQuestV3/FeatureWidget/sceneAntebet.object', anteBetParts);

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
    if (!isFeatureEnabled && (await showAntebetPopup(host, words(host, 'quest_anteBetOff')))) return;
    if (!(await setQuestAntebet(host, { isFeatureEnabled }))) return;
    logAntebetActivationEvent(host, isFeatureEnabled, 'quest', source);
    host.publish(Machines.reloadBets);
  });
}

const featureName = 'Quest';
const usualOffers = { antebetShowCooldownMs: hours(12), antebetMaxShowCount: 3 };

/** Points at the switch, as often as the operators allow. */
async function offerAnteBet(host: Host, anteBet: SceneNode): Promise<void> {
  const shown = antebetShowState(host, 'quest');
  const settings = (await loadAntebetSettings(host, 'quest', usualOffers)) ?? usualOffers;
  if (host.get(shownQuest).value?.anteBet.enabled || !shown.isDue(settings)) return;
  const { onDemandAutoCloseTimeMs } = await host.ask(betPanelSettings);
  await host.run(async (me) => {
    await noticeTurn(me, { type: 'QuestAnteBetOffer', isUrgent: false });
    shown.markShown();
    me.publish(AboveBetPanelEvents.onDemand, { featureName }); // or the tip would point at the bar that hides the switch
    return showTip(me, anteBet, words(me, 'quest_anteBetOffer'), onDemandAutoCloseTimeMs);
  });
}

/** Above the bet of a quest machine. */
export const aboveBet = aboveBetFeature({ featureName, content: machineAnteBet });
async function machineAnteBet(host: Host, into: SceneNode): Promise<void> {
  const open = await requestWithRetry(host, Machines.current, undefined);
  if (!open || !isQuestEdition(open.machine)) return;
  const view = await build(host, AnteBet, into);
  anteBetSwitch(host, view, 'machine');
  await offerAnteBet(host, view.anteBet);
}
