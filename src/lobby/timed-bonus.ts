import { flyCoins } from '../framework/coins.ts';
import { type View } from '../framework/view.ts';
import { countdown, timeText } from '../runtime/clock.ts';
import type { Host } from '../runtime/host.ts';
import { Unreachable } from '../runtime/server.ts';
import { wallet } from '../runtime/wallet.ts';
import { commas } from '../runtime/words.ts';
import { Lobby } from './api.ts';
import type { barParts } from './bottom-bar.ts';
import { collectBonus, isReady, timedBonus } from './server.ts';

/** The button on the hill: coins every few hours, and the time until then. */
export async function bonusButton(host: Host, view: View<typeof barParts>): Promise<void> {
  await host.ask(timedBonus);
  const kept = host.get(timedBonus);
  const show = () => {
    view.bonus.state = isReady(kept.value) ? 'FREE_COINS' : 'TIMER';
    view.bonusCoins.text = commas(kept.value.coins);
  };
  kept.watch(host, show);
  countdown(host, { to: () => kept.value.readyAt, tick: (left) => (view.timer.text = timeText(left)), done: show });
  host.on(view.collect.tapped, () => collect(host, view));
}

async function collect(host: Host, view: View<typeof barParts>): Promise<void> {
  const purse = host.get(wallet);
  const { id } = host.get(timedBonus).value;
  const show = host.own(() => purse.show(undefined));
  purse.show(purse.shown); // the coins count up when they have flown there
  try {
    const { coins } = await askAgain(host, () => host.ask(collectBonus, { id }));
    host.publish(Lobby.bonusCollected, { coins });
    const flight = flyCoins(host, view.collect);
    await host.delay(700);
    show();
    await flight;
  } finally {
    show();
  }
}

/** Milliseconds before the second, third and fourth try. */
const pauses = [500, 1500, 3000];

/** The answer may have got lost on its way, with the coins already paid. The server pays no bonus twice. */
async function askAgain<R>(host: Host, ask: () => Promise<R>): Promise<R> {
  for (const pause of pauses) {
    try {
      return await ask();
    } catch (error) {
      if (!(error instanceof Unreachable)) throw error;
      await host.delay(pause);
    }
  }
  return ask();
}
