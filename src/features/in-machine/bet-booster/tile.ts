import { build, button, holder, label, progress, sceneView, states } from '../../../framework/views/view.ts';
import type { TileContent } from '../../../framework/widgets/widget.ts';
import { Machines } from '../../../machine/api.ts';
import { isFreeSpinsEligible, progressOf } from './model.ts';
import { openOffer } from './offer.ts';
import { isRunning, shownBooster } from './state.ts';

const TileView = sceneView('BetBooster/Widget/sceneWidget@.object', {
  open: button('betBoosterBtn'),
  text: holder('textHolder'),
  icon: holder('iconHolder'),
  bar: progress('boosterProgress'),
});
const BetBoosterWidgetTextView = sceneView('BetBooster/Widget/Text/sceneWidgetText.object', {
  colour: states('TxtColour', 'spins', 'wins'),
  spins: label('spins'),
  multiplier: label('multiplier'),
});
/** Free spins of this machine are boosted, too. */
const BetBoosterFeatureIconView = sceneView('BetBooster/FeatureWidget/sceneFeatureIcon.object', { symbol: holder('symbolContainer') });
const BetBoosterSpinIconView = sceneView('BetBooster/FeatureWidget/sceneSpinIcon.object', { symbol: holder('symbolContainer') });

/** Beside the reels: how much more, and for how many spins. */
export const boosterTile: TileContent = async (host, into, opens) => {
  const [view, open] = [await build(host, TileView, into), await host.ask(Machines.current)];
  const booster = host.get(shownBooster);
  const hasFreeSpins = open !== undefined && booster.value !== undefined && isFreeSpinsEligible(booster.value, open.machine);
  await build(host, hasFreeSpins ? BetBoosterFeatureIconView : BetBoosterSpinIconView, view.icon);
  const text = await build(host, BetBoosterWidgetTextView, view.text);
  host.on(view.open.tapped, () => opens(openOffer));
  booster.watch(host, (now) => {
    if (!isRunning(now)) return;
    text.colour.state = now.spinsLeft > 0 ? 'spins' : 'wins';
    text.spins.text = String(now.spinsLeft || now.winsLeft);
    text.multiplier.text = `+${now.boostPercent}%`;
    view.bar.value = progressOf(now);
  });
};
