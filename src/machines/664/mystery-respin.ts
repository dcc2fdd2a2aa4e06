import { list, num } from '../../runtime/record.ts';
import { par, type Step } from '../../runtime/steps.ts';
import { cellOf, type IconValue, keyOf, own, type Spin } from '../../machine/answer.ts';
import { bet } from '../../machine/entries.ts';
import { stamp } from '../../machine/kit/coin-grab.ts';
import { feature } from '../../machine/machine.ts';
import { money, move, play, popup, reelStands, set } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { iconValue } from '../../machine/wire/forms.ts';
import { valueAt } from '../../machine/wire/read-answer.ts';

const coinsByBet = own('nudgingCoins', list({ bet: num, coins: list(iconValue) }));
const waitingAt = (spin: Spin, amount: number) =>
  (coinsByBet(spin).find((each) => each.bet === amount)?.coins ?? []).map((coin) => valueAt(coin, amount));

const nodeOf = (cell: string) => `nudging_${cell}`;
export const betPopup = 'slot/popups/bet/bet.object';

const lay = (coin: IconValue) => [stamp(nodeOf(coin.position), coin), set(nodeOf(coin.position), 'held')];
const putBack = (cell: string) => [set(nodeOf(cell), 'default'), move(nodeOf(cell), cell)];

/** From the lowest row a coin falls off the reel. */
function stepDown({ position }: IconValue, { reels }: Spin): Step<Slot> {
  const { reel, line } = cellOf(position);
  const node = nodeOf(position);
  return line + 1 < reels[reel]!.length ? par(play(node, 'nudge'), move(node, keyOf({ reel, line: line + 1 }), 360)) : play(node, 'fall');
}

/** The coins of the last spin lie on the reels themselves. Those of another bet wait in front of them. */
function rest(spin: Spin, m: Slot): Step<Slot> {
  const now = m.entries.get(bet);
  const cells = spin.reels.flatMap((icons, reel) => icons.map((_, line) => keyOf({ reel, line })));
  return [cells.map(putBack), now !== spin.bet && waitingAt(spin, now).map(lay)];
}

const warned = new WeakSet<Slot>();

/** Once a visit: who leaves coins behind is told so, and may go back to them. */
function warn(spin: Spin, m: Slot): void {
  if (warned.has(m) || m.entries.get(bet) === spin.bet || !waitingAt(spin, spin.bet).length) return;
  warned.add(m);
  const goBack = (button: number) => button === 0 && m.chooseBet(spin.bet);
  m.beside('betPopup', popup(betPopup, { txt_bet: money(spin.bet) }, ['btn_back', 'btn_ok'], goBack));
}

/** Coins stay on the reels and step down a row with every spin, until they fall off or a series begins. Each bet has its own. */
export const mysteryRespin = feature({
  play: {
    idle: rest,
    betChosen: (spin, m) => [rest(spin, m), () => warn(spin, m)],
    beforeReelsStart: (spin, m) => waitingAt(spin, m.entries.get(bet)).map(lay),
    duringReelsStart: (spin, m) => par(...waitingAt(spin, m.entries.get(bet)).map((coin) => stepDown(coin, spin))),
    // The reel brings the coin itself.
    duringReelsStop: ({ reels }) =>
      par(...reels.map((icons, reel) => [reelStands({ reel, line: 0 }), icons.map((_, line) => putBack(keyOf({ reel, line })))])),
  },
});
