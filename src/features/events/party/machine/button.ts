import type { SceneNode } from '../../../../engine/nodes/node.ts';
import { showTip } from '../../../../framework/toolkit/tooltip.ts';
import { showBadge } from '../../../../framework/views/kit-views.ts';
import { build, button, counted, holder, optional, sceneView } from '../../../../framework/views/view.ts';
import { noticeTurn } from '../../../../framework/widgets/notices.ts';
import { Machines, openMachine } from '../../../../machine/api.ts';
import { clock } from '../../../../runtime/clock.ts';
import { minutes } from '../../../../runtime/durations.ts';
import type { Host } from '../../../../runtime/host.ts';
import { mapped, reaches, stateSwitch } from '../../../../runtime/observable.ts';
import { int, num } from '../../../../runtime/record.ts';
import { saved } from '../../../../runtime/settings.ts';
import { latest } from '../../../../runtime/turns.ts';
import { words } from '../../../../runtime/words.ts';
import { Party } from '../api.ts';
import { getInfo, isOver, shownParty } from '../party.ts';
import { megaPodsSettings } from '../settings.ts';

const parts = {
  party: counted(button('partyBtn')),
  light: holder('partyLight'),
  badge: holder('partyBadge'),
  ultra: optional(counted(button('ultraPodBtn'))),
};
const Regular = sceneView('VuzuRorOvaze/InMachineIndication/sceneBottomBarButtonMWP@.object', parts);
/** For seasons with an ultra mode. */
const V2 = sceneView('VuzuRorOvaze/InMachineIndicationV2/sceneBottomBarButtonMWP@.object', parts);

const NOT_SUPPORTED_TOOLTIP_MS = 3000;
const Told = saved({
  MegaPodsTooltipSpins: int,
  MegaPodsPodRemindedAt: num,
  MegaPodsEnterScreenShown: int,
  MegaPodsEnterScreenShownAt: num,
});

/** Calls to mind what the player may have overlooked: the party itself, or a pod that waits for its start. */
async function remind(host: Host, node: SceneNode): Promise<void> {
  const [settings, told, now] = [await host.ask(megaPodsSettings), host.get(Told), host.get(shownParty)];
  const tell = (key: string) =>
    host.run(async (me) => {
      await noticeTurn(me, { type: 'MegaPods', isUrgent: false });
      return showTip(me, node, words(me, key), 4000);
    });
  let spinsWithPod = 0;
  host.on(Machines.spinEnded, () => {
    const chests = now.value?.chests ?? [];
    const waits = chests.some(({ status }) => status === 'READY_TO_ACTIVATE') && !chests.some(({ status }) => status === 'IN_PROGRESS');
    if (!waits && told.MegaPodsTooltipSpins < settings.showTooltipSpinsCount) {
      told.MegaPodsTooltipSpins++;
      return told.MegaPodsTooltipSpins === settings.showTooltipSpinsCount ? tell('party_tipBet') : undefined;
    }
    spinsWithPod = waits ? spinsWithPod + 1 : 0;
    const isFirst = told.MegaPodsPodRemindedAt === 0;
    const isDue = isFirst
      ? spinsWithPod >= settings.amountOfSpinsToFirstActivation
      : waits && clock.now() - told.MegaPodsPodRemindedAt >= minutes(settings.activatePodAfterXMinutesNotification);
    if (!isDue) return undefined;
    told.MegaPodsPodRemindedAt = clock.now();
    return tell('party_tipStart');
  });

  const { anteBetEnterScreenShowTimes: times, anteBetEnterScreenShowCooldown: cooldown } = settings;
  const isRested = clock.now() - told.MegaPodsEnterScreenShownAt >= minutes(cooldown);
  if (now.value?.anteBetEnabled || told.MegaPodsEnterScreenShown >= times || !isRested) return;
  Object.assign(told, { MegaPodsEnterScreenShown: told.MegaPodsEnterScreenShown + 1, MegaPodsEnterScreenShownAt: clock.now() });
  host.publish(Party.iconToggled, { shouldOpenSlider: true });
}

/** The party's button beside the big one. It opens the panel, or says that this machine is no place for a party. */
export async function partyButton(host: Host, into: SceneNode): Promise<void> {
  await openMachine(host);
  await host.attempt(getInfo(host));
  const info = await reaches(host, host.get(shownParty), (now) => !isOver(now)); // it may begin while the player is here
  const { antebetKeys = [] } = (await host.ask(Machines.currentBet)) ?? {};
  const isSupported = info!.modes.some(({ featureId }) => antebetKeys.includes(featureId));
  const isRunning = mapped(host.get(shownParty), (now) => !isOver(now));
  stateSwitch(host, isRunning, async (me, isOn) => {
    if (!isOn) return;
    const view = await build(me, info!.modes.length > 1 ? V2 : Regular, into);
    me.get(shownParty).watch(me, (now) => {
      view.light.visible = isSupported && (now?.anteBetEnabled ?? false);
      showBadge(view.badge, isSupported ? now?.chests.filter(({ status }) => status === 'READY_TO_COLLECT').length : 0);
    });
    if (!isSupported) {
      const tell = latest(me, (one) => showTip(one, view.party, words(one, 'party_notHere'), NOT_SUPPORTED_TOOLTIP_MS));
      me.on(view.party.tapped, () => me.start(tell)); // each tap begins anew
      return;
    }
    me.on(view.party.tapped, () => me.publish(Party.iconClicked, { openPanel: true }));
    if (view.ultra) me.on(view.ultra.tapped, () => me.publish(Party.iconToggled, { shouldOpenSlider: true }));
    await remind(me, view.party);
  });
}
