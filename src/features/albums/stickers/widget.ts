/** Beside the reels: how much of the set the player has, and how long it runs. */

import { feature } from '../../../framework/feature.ts';
import { fetchAssets } from '../../../framework/views/view.ts';
import { showFeatureWidget, type WidgetState } from '../../../framework/widgets/widget.ts';
import { Widgets } from '../../../lobby/widgets/api.ts';
import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { Observable } from '../../../runtime/observable.ts';
import { words } from '../../../runtime/words.ts';
import { GlimCards } from '../glim-cards/api.ts';
import { Stickers } from './api.ts';
import { loadActiveSet } from './challenge.ts';

async function stateNow(host: Host): Promise<WidgetState | false> {
  const now = await host.attempt(loadActiveSet(host));
  if (!now) return false;
  const { active, set } = now;
  const { cards, cardsAvailableCount: held } = set;
  return {
    progress: cards.length > 0 ? held / cards.length : 0,
    counter: `${held}/${cards.length}`,
    until: active.finishTime,
    dot: active.offers.some(({ until }) => until > clock.now()),
    action: words(host, 'stickers_open'),
  };
}

async function stickersWidget(host: Host): Promise<void> {
  const state = new Observable<WidgetState | false>(false);
  const update = async () => void (state.value = await stateNow(host));
  host.on(Widgets.contentRequested, ({ widgetTypes }) => widgetTypes.includes('GLIMCARDS_STICKERS') && update());
  host.on(GlimCards.cardsChanged, update);
  if (!(await fetchAssets(host, 'GlimCardsVer2/GlimStickers'))) return;
  const open = (me: Host) => me.ask(Stickers.openActiveSet, 'WIDGET');
  showFeatureWidget(host, { type: 'GLIMCARDS_STICKERS', title: 'stickers_title', logo: 'GlimCardsVer2/GlimStickers/sheet', open }, state);
  await update();
}

export default feature({ game: [stickersWidget] });
