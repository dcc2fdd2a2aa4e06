import { newId } from '../../src/runtime/base/bytes.ts';
import type { Host } from '../../src/runtime/host.ts';
import { int, must, text } from '../../src/runtime/record.ts';
import { post, Refused, server } from '../../src/runtime/server.ts';
import { paymentPageTypes, SkuId } from '../../src/runtime/server/kinds.ts';
import { goal, isReached, pursues } from '../../src/stand-in/goals.ts';
import { charge, grant, item, notEnough } from '../../src/stand-in/inventory.ts';
import { playerWith } from '../../src/stand-in/people.ts';
import { keeps } from '../../src/stand-in/player.ts';
import { productOf, sells } from '../../src/stand-in/sales.ts';
import { standIn } from '../../src/stand-in/stand-in.ts';
import { seal } from '../../src/store/billing/receipts.stand-in.ts';
import { CHOSEN_PAYMENT_METHOD_ID, InternalPaymentServer, PaymentServer } from '../../src/store/payments/server.ts';
import { TimeBonusServer } from '../../src/store/time-bonuses/server.ts';
import { UserBonusServer } from '../../src/store/user-bonuses/server.ts';
import { holdBonus } from '../../src/store/user-bonuses/stand-in.ts';

/** What the guests of `guests.ts` do between their spins: a small feature with a payment page, gifts and a mission. */
const ErrandServer = server('stage_data:errands', { give: post('give', { guid: must(text), to: int }, {}) });
const [gems, picks, prizes] = [SkuId.GEMS, SkuId.EXTRA_PICKS, SkuId.POINTS_MARKET_TOKEN];

/** So cheap that no reward for buying much comes in between. */
const gemsForMoney = { optionId: 1, cost: 0.04, currency: 'MONEY', items: [item(gems, 10), item(SkuId.COINS, 5000)] } as const;
const picksForGems = { optionId: 2, cost: 7, currency: 'GEMS', items: [item(picks, 2)] } as const;
sells('UNKNOWN', [gemsForMoney, picksForGems]);

const missionOf = keeps('errand', () => goal({ counts: 'spins', target: 2 }));
pursues(
  missionOf,
  (player, mission) => [mission(player)],
  (player, [mission]) => {
    if (!isReached(mission)) return;
    holdBonus(player, 'UNKNOWN', [item(prizes, 1)]);
    mission.progress = 0;
  },
);

export const errandsStandIn = standIn(ErrandServer, {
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
    await this.#buyGems();
    this.expected[gems]! += 10;
    for (const _ of ['affordable', 'seldom affordable'])
      if (await this.#buyPicks()) {
        this.expected[gems]! -= 7;
        this.expected[picks]! += 2;
      }
    if (await this.#give(friend)) {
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

  /** Once the store has taken the money, the gems are owed, whatever the server answers. */
  async #buyGems(): Promise<void> {
    const ticket = await this.#ticketFor(gemsForMoney);
    const token = seal({ orderId: newId(), productId: productOf(gemsForMoney).mobileProductName, ticket });
    const paid = {
      apiVersion: '',
      recovery: '',
      paymentTypeId: '',
      paymentMethodId: CHOSEN_PAYMENT_METHOD_ID,
      transactionTicket: ticket,
      token,
    };
    await this.#insist(() => PaymentServer.update.ask(this.guest, paid));
  }

  async #buyPicks(): Promise<boolean> {
    const transactionTicket = await this.#ticketFor(picksForGems);
    const { status } = await this.#insist(() => InternalPaymentServer.update.ask(this.guest, { transactionTicket }));
    return status === 'COMPLETED';
  }

  async #ticketFor({ optionId }: { optionId: number }): Promise<string> {
    const page = String(paymentPageTypes.UNKNOWN);
    const order = {
      apiVersion: '',
      paymentPageId: page,
      pageAttributeId: page,
      paymentOptionId: String(optionId),
      transactionSourceTypeId: '0',
    };
    const { transactionTicket } = await this.#insist(() => PaymentServer.create.ask(this.guest, order));
    return transactionTicket;
  }

  #give(friend: Errands): Promise<boolean> {
    const gift = { guid: newId(), to: friend.id };
    return this.#insist(async () => {
      try {
        await ErrandServer.give.ask(this.guest, gift);
        return true;
      } catch (error) {
        if (error instanceof Refused && error.code === notEnough) return false;
        throw error;
      }
    });
  }

  /** Asks the same again until an answer comes through. */
  async #insist<T>(ask: () => PromiseLike<T>): Promise<T> {
    for (;;) {
      try {
        return await ask();
      } catch {
        await this.guest.delay(50);
      }
    }
  }
}
