import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { IFeatureProvider } from '../../../src/framework/feature.ts';
import { IGameSession } from '../../../src/net/session.ts';
import { Bus, IEventBusService } from '../../../src/runtime/bus.ts';
import { Host } from '../../../src/runtime/host.ts';
import { provide, Scope } from '../../../src/runtime/inject.ts';
import { Ended } from '../../../src/runtime/life.ts';
import { range, sum } from '../../../src/runtime/numbers.ts';
import { Random } from '../../../src/runtime/random.ts';
import { type Call, IGlimmerbayAnalytics, IRequestConveyor, Unreachable } from '../../../src/runtime/server.ts';
import { SkuId } from '../../../src/runtime/server/kinds.ts';
import { IDynamicConfig, IGamerSettings } from '../../../src/runtime/settings.ts';
import { Signal } from '../../../src/runtime/signal.ts';
import { item } from '../../../src/stand-in/inventory.ts';
import { sells } from '../../../src/stand-in/sales.ts';
import { GameServer } from '../../../src/stand-in/testkit.ts';
import { Payments } from '../../../src/store/api.ts';
import { IStorefront } from '../../../src/store/billing/stores.ts';
import { getPaymentPageByType, type PageOption } from '../../../src/store/pages/api.ts';
import { paymentPageStandIn } from '../../../src/store/pages/stand-in.ts';
import { goOnPaying, pay } from '../../../src/store/payments/payment-flow.ts';
import { paymentService } from '../../../src/store/payments/payment-service.ts';
import { whatOf } from '../../../src/store/payments/request.ts';
import { paymentStandIn } from '../../../src/store/payments/stand-in.ts';
import { stores } from './stores.ts';
import { type Bill, type Outcome, pendingMs, type Sale, Till } from './till.ts';

/** A pack has a coin for each cent, so that the books are easy to hold against each other. */
sells(
  'COINS_V2',
  [199, 499].map((cents) => ({ cost: cents / 100, items: [item(SkuId.COINS, cents)] })),
);
/**
 * Takes what follows the first underscore, so an id shaped like `x_199` gives 199. With a second
 * underscore before the price, the books would hold NaN.
 */
const centsOf = ({ productId }: Sale) => Number(productId.split('_')[1]);

const faults = ['crash before', 'crash after', 'lost', 'answer lost', 'twice', 'server restarts'] as const;
/**
 * Code of a dead app waits on this for good. A rejection would let its error handling run on after
 * the crash.
 */
const never = new Promise<never>(() => {});

/** One player with their device, their store and the server. Of all that the game does to them, a chosen step goes wrong. */
class World {
  readonly server = new GameServer(paymentPageStandIn, paymentStandIn);
  readonly paid = new Map<string, Sale>();
  readonly toldTickets = new Set<string>();
  readonly #disk = new Map<string, string | undefined>();
  #sales: readonly Sale[] = [];
  #orders = 0;
  #fault: { stepsLeft: number; readonly kind: (typeof faults)[number] } | undefined;
  #outcome: Outcome = 'success';
  session!: Host;

  constructor(
    private readonly market: keyof typeof stores,
    private readonly random: Random,
  ) {}

  /**
   * Both sides must be through: the store holds no unfinished sale, and the game's own storage no
   * purchase that still counts as paid.
   */
  get isSettled(): boolean {
    return (
      this.#sales.length === 0 && !this.session.get(paymentService).storage.all.some(({ purchase }) => purchase?.status === 'PURCHASED')
    );
  }

  /** `outcome` is what happens on the store's sheet. */
  plan(isFaulty: boolean, outcome: Outcome = 'success'): void {
    this.#fault = isFaulty ? { stepsLeft: this.random.next(14), kind: this.random.pick(faults) } : undefined;
    this.#outcome = outcome;
  }

  /** Starts the app, whose first deed is the recovery. */
  start(): Promise<unknown> {
    this.session?.end();
    // Each service is bound to this very `session`, not to `this.session`, so that late work of a
    // dead app still sees its own end. The factories may run only after `open` has returned, for
    // the constant isn't set before.
    const session: Host = new Host(new Scope('root')).open('Authenticated', [
      provide(IEventBusService, () => new Bus()),
      provide(IDynamicConfig, () => ({ 'payments:status_attempts': 0 })),
      provide(IFeatureProvider, () => ({ isFeatureIdEnabled: () => true, isSegmentIdEnabled: () => true })),
      provide(IGlimmerbayAnalytics, () => ({ logEvent() {} })),
      provide(IGameSession, () => ({ userId: '1', sessionId: 's', renewed: new Signal<void>() }) as IGameSession),
      provide(IRequestConveyor, () => ({ send: (call: Call) => this.#step(session, async () => (await this.server.send(call)).payload) })),
      provide(IGamerSettings, () => ({ get: (key) => this.#disk.get(key), set: (key, value) => this.#write(session, key, value) })),
      provide(IStorefront, () => ({ market: this.market, plugins: stores[this.market][1](this.#till(session)) })),
    ]);
    this.session = session;
    // Listens before the recovery begins, or what that tells would be missed. A ticket told twice
    // counts once, as the tickets are a set.
    for (const told of [Payments.purchased, Payments.purchaseRecovered])
      session.on(told, ({ extra }) => this.toldTickets.add(extra.transactionId));
    return this.until(session.get(paymentService).recover());
  }

  /** Until it is done, or the app has died. */
  until<T>(work: Promise<T>): Promise<T | undefined> {
    // An undefined result can mean that the app died. Any error but `Ended` is passed on and fails
    // the test.
    return this.session.wait(work).catch((error: unknown) => (error instanceof Ended ? undefined : Promise.reject(error)));
  }

  #due() {
    // With `stepsLeft` at 2, two steps pass and the third gets the fault. The count then falls
    // below zero, so a plan strikes once at most.
    return this.#fault && this.#fault.stepsLeft-- === 0 ? this.#fault.kind : undefined;
  }

  async #step<T>(session: Host, work: () => Promise<T>): Promise<T> {
    // Work left over from an ended session is stopped here without asking `#due`, so it can't use
    // up the fault that is meant for the next session.
    const fault = session.ended ? 'crash before' : this.#due();
    if (fault === 'crash before') return (session.end(), never);
    if (fault === 'lost') throw new Unreachable('lost on its way there');
    if (fault === 'twice') await work();
    const result = await work();
    if (fault === 'crash after') return (session.end(), never);
    if (fault === 'server restarts') this.server.row.player = undefined;
    // The work is done by now, but the caller sees the same error as for a request that never
    // arrived, and can't tell the two apart.
    if (fault === 'answer lost' || fault === 'server restarts') throw new Unreachable('lost on its way back');
    return result;
  }

  #write(session: Host, key: string, value: string | undefined): void {
    // Of the faults, `lost` and `crash before` leave the old value on the disk, and `crash after`
    // saves the new one before the session ends. With the others the write simply succeeds.
    const fault = session.ended ? 'lost' : this.#due();
    if (fault !== 'lost' && fault !== 'crash before') this.#disk.set(key, value);
    if (fault?.startsWith('crash')) session.end();
  }

  #till(session: Host): Till {
    const set = (sales: readonly Sale[]) => {
      this.#sales = sales;
      // Finishing a sale takes it out of `#sales` but not out of `paid`, which is thus the full
      // account of what is owed. A pending sale is entered as soon as it is made, before it falls
      // due.
      for (const sale of sales) this.paid.set(sale.orderId, sale);
    };
    const around = { name: 'Store', currency: 'USD', sales: { get: () => this.#sales, set }, crash: () => session.end() };
    const till = new Till({ ...around, ask: async (_: Bill) => this.#outcome, newId: () => `order${++this.#orders}` });
    // The till's own methods are taken before they are replaced below. Otherwise each wrapper
    // would call itself.
    const [buy, finish, onPaid] = [till.buy.bind(till), till.finish.bind(till), till.onPaid.bind(till)];
    let tellAgain = (_: Sale) => {};
    // Keeps the listener for a doubled `buy`, and silences it once its session has ended, since
    // the till's timers may fire later than that.
    till.onPaid = (tell) => onPaid((tellAgain = (sale) => session.ended || tell(sale)));
    till.finish = (orderId) => this.#step(session, async () => finish(orderId));
    till.buy = async (...order) => {
      let first: ReturnType<typeof buy> | undefined;
      // When the step runs twice, the second run waits for the first sale, tells the listener of
      // it and gives the same answer. So the player pays once, but the game hears of it twice.
      const sell = async () => {
        const before = await first;
        if (before?.code === 'OK') tellAgain(before.report);
        return (first ??= buy(...order));
      };
      // A lost step becomes a store's error answer. After `answer lost` the sale is in the books
      // all the same, and a recovery has to find it.
      return this.#step(session, sell).catch(() => ({ code: 'ERROR' }) as const);
    };
    return till;
  }
}

beforeAll(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] });
  for (const level of ['warn', 'error'] as const) console[level] = () => {};
});
afterAll(() => void vi.useRealTimers());

const markets = Object.keys(stores) as (keyof typeof stores)[];

/** Fifty purchases of one player, each with a fault. The same seed plays them again. */
async function play(seed: number) {
  // `World` draws from the same generator, so one more draw anywhere changes what every seed
  // plays.
  const random = new Random(seed);
  const world = new World(markets[seed % markets.length]!, random);
  const coins = () => world.server.change((player) => player.coins);
  const before = coins();
  await world.start();
  const { options } = (await getPaymentPageByType(world.session, 'COINS_V2'))!;
  const reportedDelivered: string[] = [];
  for (let purchase = 0; purchase < 50; purchase++) {
    world.plan(true, random.pick<Outcome>(['success', 'success', 'success', 'success', 'cancel', 'error', 'pending', 'crash']));
    const option = random.pick(options) as PageOption;
    const finished = purchase % 3 === 0 ? await world.until(goOnPaying(world.session, whatOf(option))) : undefined; // by a second tap
    const result = finished ?? (await world.until(pay(world.session, option, { source: 'IN_APP' })));
    if (result?.outcome === 'delivered') reportedDelivered.push(result.transactionId);
    // The till tells of a pending sale one millisecond after it is due, hence 10,001. When the
    // time isn't advanced, the open sale stays and blocks another purchase of the same product.
    if (random.next(2) === 0) vi.advanceTimersByTime(pendingMs + 1);
    while (world.session.ended) {
      world.plan(random.next(3) === 0); // recoveries go wrong, too
      await world.start();
    }
    // Checks only for too much: a paid sale may still await its delivery here. Equality is asked
    // for at the end.
    const owed = sum([...world.paid.values()].map((sale) => centsOf(sale)));
    if (coins() - before > owed)
      throw new Error(`Seed ${seed}, purchase ${purchase}: ${coins() - before} coins were given for ${owed} cents.`);
  }
  // A last start without a fault, after all pending sales have fallen due, must settle whatever is
  // still open.
  world.plan(false);
  vi.advanceTimersByTime(pendingMs + 1);
  await world.start();
  const sales = [...world.paid.values()];
  const untold = reportedDelivered.filter((ticket) => !world.toldTickets.has(ticket));
  return {
    found: { seed, coins: coins() - before, told: world.toldTickets.size, untold, isSettled: world.isSettled },
    owed: { seed, coins: sum(sales.map((sale) => centsOf(sale))), told: sales.length, untold: [], isSettled: true },
  };
}

// One alone: SEED=17 npx vitest run simulation
const seeds = process.env['SEED'] ? [Number(process.env['SEED'])] : range(200);

// 200 seeds of 50 purchases each. They run one after the other because they share the faked clock.
test('of 10,000 purchases with a fault at a random step of each, every paid one is delivered once and told, and no other', async () => {
  for (const seed of seeds) {
    const { found, owed } = await play(seed);
    expect(found).toEqual(owed);
  }
});
