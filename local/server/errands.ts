import { newId } from '../../src/runtime/base/bytes.ts';
import type { Host } from '../../src/runtime/host.ts';
import { int, must, text } from '../../src/runtime/record.ts';
import { type Method, post, Refused, server } from '../../src/runtime/server.ts';
import { SkuId } from '../../src/runtime/server/kinds.ts';
import { goal, isReached, pursues } from '../../src/stand-in/goals.ts';
import { charge, grant, item, notEnough } from '../../src/stand-in/inventory.ts';
import { playerWith } from '../../src/stand-in/people.ts';
import { keeps } from '../../src/stand-in/player.ts';
import { deliver, ordersOn, sells } from '../../src/stand-in/sales.ts';
import { standIn } from '../../src/stand-in/stand-in.ts';
import { TimeBonusServer } from '../../src/store/time-bonuses/server.ts';
import { UserBonusServer } from '../../src/store/user-bonuses/server.ts';
import { holdBonus } from '../../src/store/user-bonuses/stand-in.ts';

/** What the guests of `guests.ts` do between their spins: a small feature that sells, charges, gives away and sets missions. */
const guid = must(text);
const ErrandServer = server('stage_data:errands', {
  buy: post('buy', { guid, optionId: int }, {}),
  give: post('give', { guid, to: int }, {}),
});
const [gems, picks, prizes] = [SkuId.GEMS, SkuId.EXTRA_PICKS, SkuId.POINTS_MARKET_TOKEN];

sells('UNKNOWN', [
  { cost: 0.99, items: [item(gems, 10), item(SkuId.COINS, 5000)] },
  { cost: 7, currency: 'GEMS', items: [item(picks, 2)] },
]);

const missionOf = keeps('errand', () => goal({ counts: 'spins', target: 2 }));
pursues(
  (player) => [missionOf(player)],
  (player, mission) => {
    if (!isReached(mission)) return;
    holdBonus(player, 'UNKNOWN', [item(prizes, 1)]);
    mission.progress = 0;
  },
);

export const errandsStandIn = standIn(ErrandServer, {
  buy(player, { optionId }) {
    const order = ordersOn(player, 'UNKNOWN')[optionId - 1]!;
    if (order.currency === 'GEMS') charge(player, gems, order.cost);
    deliver(player, order);
    return {};
  },
  give(player, { to }) {
    grant(playerWith(to)!, [item(gems, 3)]);
    charge(player, gems, 3);
    return {};
  },
});

/** One guest's errands, and their own account of what they must have by now. */
export class Errands {
  readonly expected: Record<string, number> = { [gems]: 0, [picks]: 0, [prizes]: 0 };
  readonly #prizesSeen = new Set<string>();

  constructor(
    private readonly guest: Host,
    readonly id: number,
  ) {}

  async run(friend: Errands): Promise<void> {
    if (await this.#insist(ErrandServer.buy, { optionId: 1 })) this.expected[gems]! += 10;
    for (const _ of ['affordable', 'seldom affordable'])
      if (await this.#insist(ErrandServer.buy, { optionId: 2 })) {
        this.expected[gems]! -= 7;
        this.expected[picks]! += 2;
      }
    if (await this.#insist(ErrandServer.give, { to: friend.id })) {
      this.expected[gems]! -= 3;
      friend.expected[gems]! += 3;
    }
    await this.guest.ask(TimeBonusServer.process, { bonusTypeId: 'SPECIAL_BONUS' }).catch(() => {}); // mostly it is not ready
    await this.collect().catch(() => {}); // what has failed is still there the next time
  }

  /** Collects all bonuses that the server holds. */
  async collect(): Promise<void> {
    const { bonuses } = await this.guest.ask(UserBonusServer.list);
    for (const { bonusId, bonusType } of bonuses) if (bonusType === 'UNKNOWN') this.expected[prizes] = this.#prizesSeen.add(bonusId).size;
    await this.guest.ask(UserBonusServer.batchCollect, { bonusIds: bonuses.map(({ bonusId }) => bonusId) });
  }

  /** Asks with the same guid until the server says yes or no. */
  async #insist<A>(method: Method<A & { guid: string }, {}>, args: A): Promise<boolean> {
    for (const asked = { ...args, guid: newId() }; ; await this.guest.delay(50)) {
      try {
        await method.ask(this.guest, asked);
        return true;
      } catch (error) {
        if (error instanceof Refused && error.code === notEnough) return false;
      }
    }
  }
}
