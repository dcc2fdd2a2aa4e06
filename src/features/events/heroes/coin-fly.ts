/** Hero coins that the player gains fly into a tile, one gain after the other. */

import { showGain } from '../../../framework/widgets/gain.ts';
import { widgetAnchor } from '../../../framework/widgets/tile.ts';
import { answer } from '../../../runtime/bus.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { OwnedList } from '../../../runtime/observable.ts';
import type { WidgetType } from '../../../runtime/server/kinds.ts';
import { inTurn } from '../../../runtime/turns.ts';
import { secondCurrencies } from '../../../store/balance/api.ts';
import { GlimHeroes } from './api.ts';
import { heroCoin } from './theme.ts';

const restsMs = 500;

/** The tiles that take hero coins. Several features have one, and each gain flies into the newest that is on the screen. */
const coinTiles = perSession((session) => {
  const [balances, tiles] = [session.get(secondCurrencies), new OwnedList<{ readonly host: Host; readonly widgetType: WidgetType }>()];
  let last = balances.getCurrencyBalance('HERO_COINS');
  let shown: Promise<void> = Promise.resolve();
  const follow = inTurn(session, async (me, balance: number) => {
    await me.delay(restsMs);
    const gained = balance - last;
    last = balance;
    const tile = tiles.value.findLast(({ widgetType }) => widgetAnchor(me, widgetType));
    if (gained > 0 && tile) await showGain(tile.host, tile.widgetType, heroCoin, gained);
  });
  session.on(balances.secondCurrencyChanged, ({ currencyId, balance }) => {
    if (currencyId !== 'HERO_COINS') return;
    if (balances.isKnown) session.start(() => (shown = follow(balance)));
    else last = balance; // what the player has brought along is no gain
  });
  answer(GlimHeroes, { coinsShown: () => shown })(session);
  return tiles;
});

/** Lets the hero coins that the player gains fly into a feature's tile while the host lives. */
export const coinFly = (host: Host, widgetType: WidgetType): void => host.get(coinTiles).add(host, { host, widgetType });
