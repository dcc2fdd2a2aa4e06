/*
 * Runs the welcome popup from its presents to the choice of a machine. welcome takes the stored
 * info, waits for its turn on the screen and shows the popup, which collects the presents and then
 * answers with a machine id or CLOSE. The lobby is asked to launch only after the popup has gone.
 * Nothing is shown once the time is over or when there are no presents left.
 */
import type { SceneNode } from '../../engine/nodes/node.ts';
import { popup } from '../../framework/popups/popup.ts';
import { interrupt } from '../../framework/screen/interrupt.ts';
import { showTimer, timerParts } from '../../framework/views/kit-views.ts';
import { build, button, closes, counted, holder, label, picture, sceneView, states } from '../../framework/views/view.ts';
import { games, Lobby } from '../../lobby/api.ts';
import { createIcon } from '../../lobby/tiles/api.ts';
import { at, clock } from '../../runtime/clock.ts';
import type { Host } from '../../runtime/host.ts';
import { logEvent } from '../../runtime/server.ts';
import { Signal } from '../../runtime/signal.ts';
import { collectRewards, showReward, type Sku } from '../../store/rewards/api.ts';
import { type DormantInfo, dormantInfo, DormantsServer } from './server.ts';

const rowLength = 3;

const DormantSkuRow = sceneView('DormantUser/WelcomePopup/sceneSKUsHolder.object', { layout: holder('skuHolderLayout') });
const DormantSku = sceneView('DormantUser/WelcomePopup/sceneSku.object', { icon: holder('skuHolder'), amount: label('skuAmount') });
const DormantMachine = sceneView('DormantUser/WelcomePopup/sceneMachine.object', {
  open: button('machineBtn'),
  icon: holder('iconHolder'),
  fallback: picture('fallbackIcon', 'fit'),
});

async function showSku(host: Host, row: SceneNode, sku: Sku): Promise<void> {
  const view = await build(host, DormantSku, row);
  await showReward(host, { icon: view.icon, caption: view.amount }, sku, { isShort: true });
  // A present that has no caption would otherwise keep an empty label.
  view.amount.visible = view.amount.text !== '';
}

/** In rows of three. */
async function showDormantRewards(host: Host, into: SceneNode, skus: readonly Sku[]): Promise<void> {
  // Five presents make two rounds, from 0 and from 3, and so rows of three and two. Each card is
  // awaited before the next, which keeps them in the server's order.
  for (let first = 0; first < skus.length; first += rowLength) {
    const { layout } = await build(host, DormantSkuRow, into);
    for (const sku of skus.slice(first, first + rowLength)) await showSku(host, layout, sku);
  }
}

/** Those that the lobby knows wear their own tile. The server has a picture for the others. */
const machinesOf = (host: Host, { machines }: DormantInfo) =>
  machines
    .map(({ machineId, fallbackIcon }) => ({ machineId, fallbackIcon, icon: host.get(games).getById(machineId) }))
    .filter(({ icon, fallbackIcon }) => icon?.canOpen || fallbackIcon);

async function chooseMachine(host: Host, into: SceneNode, machines: ReturnType<typeof machinesOf>): Promise<number> {
  // All the machines report to this one signal, so whichever is tapped first gives the answer.
  const chosen = new Signal<number>();
  for (const { machineId, icon, fallbackIcon } of machines) {
    const view = await build(host, DormantMachine, into);
    const tap = () => chosen.emit(machineId);
    host.on(view.open.tapped, tap);
    // The lobby's tile takes taps of its own, so it is tied to the same answer as the button
    // around it.
    if (icon?.canOpen) host.on((await createIcon(host, view.icon, icon)).tapped, tap);
    else view.fallback.picture = fallbackIcon;
  }
  return host.next(chosen);
}

const WelcomePopup = popup(
  'DormantUser/WelcomePopup/sceneWelcomePopup@.object',
  {
    ...timerParts,
    phase: states('welcomePopup', 'rewards', 'showToMachinesTransition', 'popup_HidePopup'),
    rewards: holder('rewardsHolderLayout'),
    machines: holder('machinesHolderLayout'),
    collect: counted(button('collectBtn')),
    close: counted(closes('closeBtn', 'CLOSE')),
  },
  async (view, info: DormantInfo, host) => {
    showTimer(host, view, info.endTs);
    // Not awaited yet, so that a tap on the button already counts while the cards are being built.
    const shown = showDormantRewards(host, view.rewards, info.rewards);
    let collected: readonly Sku[] | undefined;
    // Goes round again as long as collectRewards gives nothing back, which leaves the player free
    // to try once more. An empty list counts as collected and ends it.
    while (!collected) {
      const [[what]] = await Promise.all([host.choice({ collect: view.collect.tapped, late: at(info.endTs) }), shown]); // who is quick needn't tap again
      // The time ran out before the player collected, so the server is no longer asked.
      if (what === 'late') return 'CLOSE';
      collected = await collectRewards(host, view.rewards, async (me) => (await me.ask(DormantsServer.collect)).rewards, {});
    }
    // A machine that the lobby can't open and that has no picture is left out, so the list can be
    // empty even if the server named some. The popup then closes without its second step.
    const machines = machinesOf(host, info);
    if (machines.length === 0) {
      view.phase.state = 'popup_HidePopup';
      return 'CLOSE';
    }
    view.phase.state = 'showToMachinesTransition';
    // The answer is a number here and CLOSE elsewhere, by which welcome tells a choice from a
    // popup that was closed.
    return chooseMachine(host, view.machines, machines);
  },
);

/** Who comes back after a long time finds presents, and machines to go on with. */
export async function welcome(host: Host): Promise<void> {
  // Taken once at the start: the popup and the checks around it work with this same info
  // throughout.
  const storage = host.get(dormantInfo);
  const info = storage.value;
  if (!info || info.endTs < clock.now() || info.rewards.length === 0) return;
  const chosen = await interrupt(host, { rank: 'reward' }, async (me) => {
    if (info.endTs < clock.now()) return undefined; // over while it waited for its turn
    logEvent(me, 'DORMANT_WELCOME_SHOWN', { rewards_count: info.rewards.length });
    return me.show(WelcomePopup, info);
  });
  // However the popup ended, the empty list keeps it from being shown again from this stored info.
  // The end and the machines stay, as the lobby window reads them.
  storage.value = { ...info, rewards: [] };
  // Neither CLOSE nor the undefined of a welcome that ran out while waiting is a number, so
  // neither launches anything.
  if (typeof chosen === 'number') await host.ask(Lobby.launch, { machineId: chosen });
}
