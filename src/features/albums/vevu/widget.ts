/** The collection beside the reels: the coins that fly in, a red dot when they are enough, and three hints. */

import { tooltipTextBlock } from '../../../framework/toolkit/tooltip.ts';
import { build, holder, sceneView } from '../../../framework/views/view.ts';
import { addToShowingQueue } from '../../../framework/widgets/notices.ts';
import { showFeatureWidget, type WidgetState } from '../../../framework/widgets/widget.ts';
import { aboveBetFeature } from '../../../machine/above-bet-panel/api.ts';
import { Machine } from '../../../machine/api.ts';
import { isSidePanelActive } from '../../../machine/side-panel/api.ts';
import { clock } from '../../../runtime/clock.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { Observable } from '../../../runtime/observable.ts';
import { logEvent } from '../../../runtime/server.ts';
import { short, words } from '../../../runtime/words.ts';
import { secondCurrencies } from '../../../store/balance/api.ts';
import { antebetKey, coinFly, heroCoin } from '../../events/heroes/kit/api.ts';
import { antebetState } from '../../in-machine/antebet/api.ts';
import { Vevu } from './api.ts';
import { armoury } from './look.ts';
import { type VevuSettings, vevuSettings } from './settings.ts';
import { loadVevuState, minOfferPrice, type VevuState, vevuStateStore } from './state.ts';

const FeatureIcon = sceneView('GlimHeroes/GlimVevu/FeatureWidget/sceneFeatureIcon.object', { symbol: holder('symbolContainet') });
const CoinIcon = sceneView('GlimHeroes/GlimVevu/RaiseYourBetPanelV2/sceneRivuziIcon.object', { item: holder('iconItem') });

export async function vevuWidget(host: Host): Promise<void> {
  const [store, balances] = [host.get(vevuStateStore), host.get(secondCurrencies)];
  const state = new Observable<WidgetState | false>(false);
  const update = () => {
    if (!store.value) return;
    const balance = balances.getCurrencyBalance('HERO_COINS');
    const price = minOfferPrice(store.value);
    state.value = { counter: short(balance), progress: Math.min(1, balance / price), dot: balance >= price, until: store.value.finishTime };
  };
  balances.watch(host, 'HERO_COINS', update);
  host.on(store.changed, update);
  showFeatureWidget(
    host,
    {
      type: 'VEVU_V2',
      title: 'vevu_title',
      logo: (me, into) => build(me, FeatureIcon, into),
      flyIcon: heroCoin,
      theme: armoury,
      open: (me) => me.ask(Vevu.open, { source: 'WIDGET' }),
    },
    state,
  );
  coinFly(host, 'VEVU_V2');
  await host.attempt(loadVevuState(host));
}

/** Above the bet, while it is raised for hero coins. */
export const vevuAboveBet = aboveBetFeature({
  featureName: 'Vevu',
  content: async (host, into) => (await antebetState(host, antebetKey)) === 'on' && build(host, CoinIcon, into),
});

export const logVevuActivationEvent = (host: Host, isActivated: boolean, source: string): void =>
  logEvent(host, 'VEVU_FEATURE_ACTIVATION', { source, state: isActivated ? 'On' : 'Off' });

const hints = ['enoughCoins', 'nearlyFull', 'seasonEnds'] as const;
export type VevuHint = (typeof hints)[number];
const dayMs = 24 * 3_600_000;

/** In their order, those that have something to say. */
export function vevuHintsDue(
  { activeAlbum, finishTime = Infinity }: Pick<VevuState, 'activeAlbum' | 'finishTime'>,
  balance: number,
  { enoughTokensValue, maxMissingItemsToCompleteSet }: VevuSettings,
  now = clock.now(),
): VevuHint[] {
  const isNearlyFull = activeAlbum.sets.some(({ missing }) => missing > 0 && missing <= maxMissingItemsToCompleteSet);
  const due: Record<VevuHint, boolean> = {
    enoughCoins: balance >= enoughTokensValue,
    nearlyFull: isNearlyFull,
    seasonEnds: balance > 0 && finishTime > now && finishTime - now <= dayMs,
  };
  return hints.filter((hint) => due[hint]);
}

/** Each is given once a session. */
const hintsGiven = perSession(() => new Set<VevuHint>());

export async function vevuHints(host: Host): Promise<void> {
  if (!isSidePanelActive(host)) return;
  const [settings, given, store] = [await host.ask(vevuSettings), host.get(hintsGiven), host.get(vevuStateStore)];
  host.on(Machine.spinEnded, () => {
    if (!store.value) return;
    const balance = host.get(secondCurrencies).getCurrencyBalance('HERO_COINS');
    const hint = vevuHintsDue(store.value, balance, settings).find((one) => !given.has(one));
    if (!hint) return;
    given.add(hint);
    addToShowingQueue(host, 'VEVU_V2', {
      type: `Vevu_${hint}`,
      content: [(me, into) => build(me, FeatureIcon, into), tooltipTextBlock(words(host, `vevu_hint_${hint}`))],
      focusWidget: true,
      isSingle: true,
      open: () => host.start(() => host.ask(Vevu.open, { source: `TOOLTIP_${hint}`, openStore: hint === 'enoughCoins' })),
    });
  });
}
