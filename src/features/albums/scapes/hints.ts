/** What the game says by itself beside the reels: five things, each only now and then. */

import { tooltipTextBlock } from '../../../framework/toolkit/tooltip.ts';
import { build, holder, sceneView } from '../../../framework/views/view.ts';
import { addToShowingQueue } from '../../../framework/widgets/notices.ts';
import { Machines } from '../../../machine/api.ts';
import { isSidePanelActive, removeNotification } from '../../../machine/side-panel/api.ts';
import { clock } from '../../../runtime/clock.ts';
import { days } from '../../../runtime/durations.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { num } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';
import { words } from '../../../runtime/words.ts';
import { antebetState } from '../../in-machine/antebet/api.ts';
import { Scapes } from './api.ts';
import { itemsWithPendingUpgrade } from './rules.ts';
import type { ScapesState } from './server.ts';
import { loadScapesFeatureConfig, type ScapesSettings, scapesSettings } from './settings.ts';
import { loadState, scapesState, skippedUpgrades } from './state.ts';

export const FeatureIcon = sceneView('Scapes/FeatureWidget/sceneFeatureIcon.object', { symbol: holder('symbolContainet') });

/** In the order in which they are looked at. */
export const hints = ['activation', 'enoughTokens', 'itemUpgrade', 'lastItem', 'seasonFinish'] as const;
type Hint = (typeof hints)[number];

export interface Moment {
  readonly now: number;
  /** In this session. */
  readonly spins: number;
  /** After how many of them the raised bet was last spoken of; 0 for not yet. */
  readonly offeredAt: number;
  readonly isBetRaised: boolean;
  /** When each was said last; 0 for never. */
  readonly said: Readonly<Record<Hint, number>>;
  readonly spinsToFirstActivation: number;
  readonly skippedUpgrades: number;
}

/** What there is to say after a spin, if anything. */
export function dueHint(state: ScapesState, moment: Moment, settings: ScapesSettings): Hint | undefined {
  const { now, spins, offeredAt, said } = moment;
  const { currentMission, missions = [] } = state.activeRoom ?? {};
  const price = currentMission === undefined ? Infinity : (missions[currentMission]?.tokensRequired ?? Infinity);
  const rested = (hint: Hint, ms: number) => now - said[hint] >= ms;
  const { featureActivationOfferSpinLimit1: first, featureActivationOfferSpinLimit2: second } = settings;
  const left = (state.finishTime ?? Infinity) - now;
  const due: Record<Hint, boolean> = {
    activation: !moment.isBetRaised && [moment.spinsToFirstActivation, first, second].some((limit) => limit > offeredAt && limit <= spins),
    enoughTokens: state.tokens >= price && rested('enoughTokens', settings.enoughTokensCooldownMs),
    itemUpgrade:
      itemsWithPendingUpgrade(state, state.activeRoom?.index ?? -1).length > 0 &&
      (moment.skippedUpgrades < settings.itemUpgradeOfferFrequency || spins % settings.itemUpgradeOfferFrequency === 0) &&
      rested('itemUpgrade', settings.itemUpgradeOfferCooldownMs),
    lastItem:
      currentMission !== undefined && currentMission === missions.length - 1 && rested('lastItem', settings.lastItemReminderCooldownMs),
    seasonFinish:
      left > 0 &&
      left <= days(settings.seasonFinishReminderDaysBeforeFinish) &&
      rested('seasonFinish', settings.seasonFinishReminderCooldownMs),
  };
  return hints.find((hint) => due[hint]);
}

const Said = saved({
  scapesHint_activation: num,
  scapesHint_enoughTokens: num,
  scapesHint_itemUpgrade: num,
  scapesHint_lastItem: num,
  scapesHint_seasonFinish: num,
});
const spinsPlayed = perSession(() => ({ count: 0, offeredAt: 0 }));

/** A text of several lines goes into the bubble as one. */
const formatTextForMsp = (lines: readonly string[]): string => lines.join(' ');

function addToPanel(host: Host, hint: Hint, ms: number, isShown: () => void): void {
  const lines = [words(host, `scapes_hint_${hint}`), words(host, `scapes_hint_${hint}_2`)].filter(Boolean);
  const icon = async (me: Host, into: Parameters<typeof build>[2]) => {
    isShown();
    await build(me, FeatureIcon, into);
  };
  addToShowingQueue(host, 'SCAPES', {
    type: `Scapes_${hint}`,
    content: [icon, tooltipTextBlock(formatTextForMsp(lines))],
    focusWidget: true,
    isSingle: true,
    ms,
    open() {
      removeNotification(host, 'SCAPES', 'click');
      host.start(() => host.ask(Scapes.openArena, { openSource: `TOOLTIP_${hint}` }));
    },
  });
}

/** For machines with the side panel. */
export async function scapesHints(host: Host): Promise<void> {
  if (!isSidePanelActive(host)) return;
  const settings = await host.ask(scapesSettings);
  const { amountOfSpinsToFirstActivation: spinsToFirstActivation, dynamicAntebetFeatureId } = await host.ask(loadScapesFeatureConfig);
  const [kept, played] = [host.get(Said), host.get(spinsPlayed)];
  let quietUntil = 0;
  host.on(Machines.spinEnded, async () => {
    const spins = ++played.count;
    const known = host.get(scapesState);
    const state = known.isKnown ? known.value : await loadState(host); // the widget keeps it new enough for a hint
    const now = clock.now();
    if (!state || now < quietUntil) return;
    const said = Object.fromEntries(hints.map((hint) => [hint, kept[`scapesHint_${hint}`]])) as Record<Hint, number>;
    const isBetRaised = (await antebetState(host, dynamicAntebetFeatureId)) !== 'off'; // where it can't be raised, there is nothing to say
    const hint = dueHint(
      state,
      { now, spins, offeredAt: played.offeredAt, said, isBetRaised, spinsToFirstActivation, skippedUpgrades: skippedUpgrades(host).count },
      settings,
    );
    if (!hint) return;
    quietUntil = now + settings.tooltipShowDurationMs + settings.tooltipShowCooldownMs;
    if (hint === 'enoughTokens') await host.delay(settings.enoughTokensDelayBeforeShowMs);
    // One that has found no room in the panel stays due.
    addToPanel(host, hint, settings.tooltipShowDurationMs, () => {
      kept[`scapesHint_${hint}`] = clock.now();
      if (hint === 'activation') played.offeredAt = played.count;
    });
  });
}
