/** What the player sees of the events while they play a machine, beside the widgets. */

import { waitForMachineIdle } from '../../../framework/machine-activity.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { tooltipItems, tooltipText } from '../../../framework/toolkit/tooltip.ts';
import { checkTutorial } from '../../../framework/tutorial/progress.ts';
import { tutorial } from '../../../framework/tutorial/tutorial.ts';
import { build, holder, label, sceneView, states } from '../../../framework/views/view.ts';
import { addToShowingQueue, noticeTurn } from '../../../framework/widgets/notices.ts';
import { bringIntoView } from '../../../framework/widgets/reveal.ts';
import { flyToWidget, widgetAnchor, widgetAskForFocus } from '../../../framework/widgets/tile.ts';
import { sidePanelState } from '../../../machine/side-panel/api.ts';
import { clock } from '../../../runtime/clock.ts';
import { hours } from '../../../runtime/durations.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { reaches } from '../../../runtime/observable.ts';
import { Signal } from '../../../runtime/signal.ts';
import { play } from '../../../runtime/steps.ts';
import { plural, words } from '../../../runtime/words.ts';
import { faceOf } from '../../../store/rewards/api.ts';
import { nextMilestone } from './model.ts';
import { promoEvents, shownEvents, type TokensReceived, tokensReceived } from './state.ts';
import { tokenIcon } from './token.ts';

/** Each event has a widget of its own. */
const widgetOf = (energyType: string) => ({ type: 'MES', mission: energyType }) as const;

const TokenReceiving = sceneView('MES/Popups/TokenReceiving/sceneHolder.object', {
  root: states('holder', 'show', 'hide'),
  spawn: holder('spawnHolder'),
  amount: label('amountTxt'),
});
/** Those of the next mission come a second after these, and find the place empty. */
const readingMs = 700;

async function receiveTokens(host: Host, { energyType, amount }: TokensReceived): Promise<void> {
  const widget = widgetOf(energyType);
  const promos = host.get(promoEvents);
  promos.value = [...promos.value, energyType]; // so that the tokens have somewhere to fly
  await host.run(async (me) => {
    const view = await build(me, TokenReceiving);
    const event = me.get(shownEvents).value.find((one) => one.energyType === energyType);
    if (event) me.start(() => tokenIcon(me, event.state.config, view.spawn));
    view.amount.text = `+${amount}`;
    await me.delay(readingMs);
    await Promise.all([flyToWidget(me, widget, view.spawn, 'tokenHolder'), me.animate(play(view.root, 'hide'))]);
  });
}

/** Those of several missions come one after the other, when the reels rest. */
export async function tokenReceivingQueue(host: Host): Promise<void> {
  const waiting: TokensReceived[] = [];
  const added = new Signal();
  host.on(host.get(tokensReceived), (received) => {
    waiting.push(received);
    added.emit();
  });
  for (;;) {
    if (waiting.length === 0) await host.next(added);
    await waitForMachineIdle(host);
    const batch = waiting.splice(0);
    let last: Promise<void> | undefined;
    for (const [place, received] of batch.entries()) {
      if (place > 0) await host.delay(1000);
      last = receiveTokens(host, received);
      last.catch((error: unknown) => host.report(error));
    }
    await last?.catch(() => {});
    await host.attempt(onboarding(host, batch[0]!.energyType)); // later tokens come also without it
    for (const { energyType, amount } of batch) {
      const content = plural(host, 'mes_received_{0}', amount);
      addToShowingQueue(host, widgetOf(energyType), { type: 'mes_tokens', content, focusWidget: true });
    }
  }
}

/** Brings the widgets of events into view, in the order in which they ask for it. */
export async function widgetFocus(host: Host): Promise<void> {
  const promos = host.get(promoEvents);
  for (;;) {
    await reaches(host, promos, (all) => all.length > 0);
    const [next, ...others] = promos.value;
    promos.value = others;
    const opensTab = host.get(sidePanelState).value.activePanelId !== undefined; // a closed panel stays closed
    if (next !== undefined) host.get(widgetAskForFocus).emit({ widget: widgetOf(next), opensTab });
  }
}

/** The last hour of each event is announced once a visit. */
export function timerUrgency(host: Host): void {
  const told = new Set<string>();
  host.get(shownEvents).watch(host, (events) => {
    for (const { energyType, state } of events) {
      const left = state.config.expirationTime - clock.now();
      if (told.has(energyType) || left <= 0 || left > hours(1)) continue;
      told.add(energyType);
      const content = words(host, 'mes_lastHour');
      addToShowingQueue(host, widgetOf(energyType), {
        type: 'mes_timer_urgency',
        content,
        focusWidget: false,
        isTouchable: false,
        isUrgent: true,
      });
    }
  });
}

const toldPrizes = perSession(() => new Set<string>());

/** Tells what the next tokens are for, whenever that has changed. */
export function rewardsTooltip(host: Host): void {
  const told = host.get(toldPrizes);
  host.get(shownEvents).watch(host, (events) => {
    for (const { energyType, state } of events) {
      const next = nextMilestone(state)?.config;
      const skus = next?.reward.skus.slice(0, 3) ?? [];
      const key = `${energyType} ${next?.id}`;
      if (skus.length === 0 || told.has(key)) continue;
      told.add(key);
      const title = words(host, skus.length === 1 ? 'mes_winThis' : 'mes_winThese');
      const content = [tooltipText(title), tooltipItems(skus.map((sku) => faceOf(sku)))];
      const type = `mes_rewards_${energyType}`;
      addToShowingQueue(host, widgetOf(energyType), { type, content, focusWidget: false, ms: 3000, isTouchable: false, isSingle: true });
    }
  });
}

const tutorialType = 'mes-token';

/** Points at the place of the tokens when the first have come. A widget without it waits for the next ones. */
async function onboarding(host: Host, energyType: string): Promise<void> {
  const wanted = widgetOf(energyType);
  if (!widgetAnchor(host, wanted) || !(await checkTutorial(host, tutorialType, 'Remote'))) return;
  await interrupt(host, { rank: 'news', in: ['GAME'] }, async (me) => {
    await noticeTurn(me, { type: tutorialType, isUrgent: true });
    const widget = await bringIntoView(me, { widget: wanted, opensTab: true });
    const [bar, finger] = [widget?.find('MesTokenCounterStates'), widget?.find('tokenHolder')];
    if (!finger || !bar?.visible) return;
    await tutorial(me, tutorialType, 'Remote', [
      { text: words(me, 'mes_tutorialWidget'), fade: 0.7, highlight: [bar], finger, fingerPosition: 'Center' },
    ]);
  });
}
