import { popup } from '../../../../framework/popups/popup.ts';
import { showTip } from '../../../../framework/toolkit/tooltip.ts';
import { rows } from '../../../../framework/views/rows.ts';
import { button, counted, holder, label, sceneView, states } from '../../../../framework/views/view.ts';
import type { Host } from '../../../../runtime/host.ts';
import { live, untold, updating } from '../../../../runtime/live.ts';
import { mapped, stateSwitch } from '../../../../runtime/observable.ts';
import { or, text } from '../../../../runtime/record.ts';
import { orNothing } from '../../../../runtime/server.ts';
import { saved } from '../../../../runtime/settings.ts';
import { play } from '../../../../runtime/steps.ts';
import { words } from '../../../../runtime/words.ts';
import { skusInBundle } from '../../../../store/bundles/api.ts';
import { type DashPointsState, nextMilestone } from '../../../../store/dash-points/api.ts';
import { collectRewards, orIfPaid, showReward, type Sku } from '../../../../store/rewards/api.ts';
import { Dashes, DashMarket } from '../api.ts';
import { bundlesFeature, dashesPass } from '../server.ts';
import { DashMarketServer, type Market } from './server.ts';

/** The shop at the end of the pass. */
export const dashMarket = live<Market | undefined>(orNothing(DashMarketServer.market));
const trade = updating(dashMarket, DashMarketServer.trade, ({ market }) => market ?? untold);

/** Each thing is sold once: after a lost answer, one that is sold now has been paid for. */
async function buy(session: Host, { id, bundleId }: Market['shelves'][number]): Promise<readonly Sku[]> {
  const ifPaid = async () => {
    const market = await session.get(dashMarket).refresh();
    const isSold = market?.shelves.some((shelf) => shelf.id === id && shelf.isSold);
    return isSold ? { rewards: await skusInBundle(session, bundleId, bundlesFeature) } : undefined;
  };
  return (await orIfPaid<{ readonly rewards: readonly Sku[] }>(session.ask(trade, { id }), ifPaid)).rewards;
}

/** Whose opening the player has seen. */
const Seen = saved({ DashMarketAnimationShown: or(text, 'none') });

const Shelf = sceneView('DashesFacelift/DashMarket/sceneDashMarketShelf.object', {
  look: states('shelf', 'open', 'sold', 'dear'),
  icon: holder('rewardIcon'),
  caption: label('rewardTxt'),
  cost: label('costTxt'),
  buy: counted(button('buyBtn')),
});

const DashMarketPopup = popup(
  'DashesFacelift/DashMarket/sceneDashMarket@.object',
  {
    market: states('_dashMarket', 'opening', 'opened', 'closing'),
    shelves: holder('shelves'),
    inner: holder('innerMarket'),
    tokens: label('tokensTxt'),
    close: counted(button('closeBtn')),
  },
  async (view, _: void, host) => {
    const [market, seen] = [host.get(dashMarket), host.get(Seen)];
    // The scene says when its shelves are there to be filled.
    host.on(view.market.raised('showSku'), () => void (view.shelves.visible = true));
    host.on(view.market.raised('hideSku'), () => void (view.shelves.visible = false));
    host.on(view.market.raised('showInnerMarket'), () => void (view.inner.visible = true));
    const shown = rows(host, view.shelves, Shelf, async (shelf, { cost, bundleId, isSold }: Market['shelves'][number], me) => {
      shelf.look.state = isSold ? 'sold' : cost > (market.value?.tokens ?? 0) ? 'dear' : 'open';
      shelf.buy.alpha = shelf.look.state === 'dear' ? 0.55 : 1;
      shelf.cost.text = String(cost);
      const [sku] = await skusInBundle(me, bundleId, bundlesFeature);
      if (sku) await showReward(me, shelf, sku, { isShort: true });
    });
    market.watch(host, (now) => {
      view.tokens.text = String(now?.tokens ?? 0);
      shown.show(now?.shelves ?? []);
    });
    host.on(shown.tapped, ([, shelf]) => {
      if (shelf.isSold) return undefined;
      if (shelf.cost > (market.value?.tokens ?? 0)) return showTip(host, view.tokens, words(host, 'dashes_tokensMissing'));
      return collectRewards(host, view.shelves, (me) => buy(me, shelf));
    });
    const animationId = market.value?.animationId ?? 'none';
    const isNew = seen.DashMarketAnimationShown !== animationId;
    seen.DashMarketAnimationShown = animationId;
    host.start((me) => me.animate(play(view.market, isNew ? 'opening' : 'opened')));
    await host.choice({ button: view.close.tapped, asked: DashMarket.close });
    await host.animate(play(view.market, 'closing'));
    return 'CLOSE' as const;
  },
  { assets: 'DashesFacelift', back: false },
);

export const openMarket = (host: Host): Promise<unknown> => host.show(DashMarketPopup);

const canBuy = ({ isOpen, tokens, shelves }: Market) => isOpen && shelves.some(({ isSold, cost }) => !isSold && cost <= tokens);

/** A season without a number is a new one when the way, which had been walked to its end, goes on. */
const seasonOf = (pass: DashPointsState) => pass.seasonId ?? `${pass.assetId}, ${nextMilestone(pass) ? 'on the way' : 'at its end'}`;

/** Each season has a market of its own. */
export const renewMarket = (host: Host): void =>
  stateSwitch(
    host,
    mapped(host.get(dashesPass), (pass) => pass && seasonOf(pass)),
    (me) => void (host.get(dashMarket).isKnown && me.start(() => host.get(dashMarket).refresh())),
  );

/** Points that come when all milestones are reached lead to the market, which says when there is something to get. */
export function followMarket(host: Host): void {
  let could: boolean | undefined;
  const pointsBehindTheEnd = mapped(host.get(dashesPass), (pass) => (pass && !nextMilestone(pass) ? pass.currentPoints : undefined));
  pointsBehindTheEnd.watch(host, async (points) => {
    if (points === undefined) return;
    const market = await host.wait(host.get(dashMarket).refresh());
    const can = market !== undefined && canBuy(market);
    if (can && could === false) host.publish(Dashes.dashMarket);
    could = can;
  });
}
