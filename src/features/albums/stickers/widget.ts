/** Beside the reels: how much of the set the player has, and how long it runs. */

import type { SceneNode } from '../../../engine/nodes/node.ts';
import { feature } from '../../../framework/feature.ts';
import { bindImage } from '../../../framework/views/dynamic-art.ts';
import { fetchAssets } from '../../../framework/views/view.ts';
import { showFeatureWidget, type WidgetState } from '../../../framework/widgets/widget.ts';
import { Widgets } from '../../../lobby/widgets/api.ts';
import { optionalAsset } from '../../../runtime/assets/dynamic-assets.ts';
import { Alarm, clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { insistOn } from '../../../runtime/insist.ts';
import { shareOf } from '../../../runtime/numbers.ts';
import { Observable } from '../../../runtime/observable.ts';
import { words } from '../../../runtime/words.ts';
import { GlimCards } from '../glim-cards/api.ts';
import { Stickers } from './api.ts';
import { loadActiveSet, runningSet, type StickerSet } from './challenge.ts';

const sheet = 'GlimCardsVer2/GlimStickers/sheet';
/** The operators may draw one for each album. */
async function showIcon(host: Host, into: SceneNode): Promise<void> {
  const active = await host.attempt(runningSet(host));
  const asset = active && (await optionalAsset(host, `GlimStickersWidget_${active.albumId}`));
  await bindImage(host, asset?.media('icon') ?? sheet, into);
}

function stateOf(host: Host, { active, set, expireTime }: StickerSet): WidgetState {
  const { cards, cardsAvailableCount: held } = set;
  return {
    progress: shareOf(held, cards.length),
    counter: `${held}/${cards.length}`,
    until: expireTime,
    dot: active.offers.some(({ until }) => until > clock.now()),
    action: words(host, 'stickers_open'),
  };
}

async function stickersWidget(host: Host): Promise<void> {
  const state = new Observable<WidgetState | false>(false);
  const update = async () => {
    const now = await insistOn(host, loadActiveSet(host));
    state.value = now ? stateOf(host, now) : false;
    const ends = now?.active.offers.map(({ until }) => until) ?? [];
    offerEnd.set(Math.min(...ends.filter((end) => end > clock.now())));
  };
  const offerEnd = new Alarm(host, update);
  host.on(Widgets.contentRequested, ({ widgetTypes }) => widgetTypes.includes('GLIMCARDS_STICKERS') && update());
  host.on(GlimCards.cardsChanged, update);
  if (!(await fetchAssets(host, 'GlimCardsVer2/GlimStickers'))) return;
  const open = (me: Host) => me.ask(Stickers.openActiveSet, 'WIDGET');
  showFeatureWidget(host, { type: 'GLIMCARDS_STICKERS', title: 'stickers_title', logo: showIcon, flyIcon: sheet, open }, state);
  await update();
}

export default feature({ game: [stickersWidget] });
