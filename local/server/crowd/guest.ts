import { setTimeout as sleep } from 'node:timers/promises';
import { cardWith, isTraded } from '../../../src/features/albums/glim-cards/seasons.stand-in.ts';
import { CollectiblesServer } from '../../../src/features/albums/glim-cards/server.ts';
import { ClansServer, ClansServer2 } from '../../../src/features/clans/clans/server.ts';
import { WallServer, WallTradeServer } from '../../../src/features/clans/wall/server.ts';
import { MatchingServer } from '../../../src/features/social/matching/server.ts';
import { seats } from '../../../src/features/social/room/model/floor.ts';
import { LeaveReason, SocialLiftService } from '../../../src/features/social/room/service.ts';
import { BlankScreen } from '../../../src/machine/blank-screen.ts';
import { startGame } from '../../../src/machine/request.ts';
import { machineServer } from '../../../src/machine/sender.ts';
import { Slot } from '../../../src/machine/slot.ts';
import { loadMachine } from '../../../src/machines/load.ts';
import { IGameSession } from '../../../src/net/session.ts';
import { newId } from '../../../src/runtime/base/bytes.ts';
import type { Host } from '../../../src/runtime/host.ts';
import { provide } from '../../../src/runtime/inject.ts';
import { range } from '../../../src/runtime/numbers.ts';
import type { Random } from '../../../src/runtime/random.ts';
import { IRequestConveyor, Refused, Unreachable } from '../../../src/runtime/server.ts';
import { SkuId } from '../../../src/runtime/server/kinds.ts';
import { wallet } from '../../../src/runtime/wallet.ts';
import { item } from '../../../src/stand-in/inventory.ts';
import { openBets } from '../../../src/store/bets/api.ts';
import type { steer } from '../control.ts';
import { playHeadless } from '../headless.ts';

export const machine = 7;
export const pairFeature = 'PlayTogether';
const cardFeature = 'GlimCards';
/** Milliseconds in which a room must let somebody in. A killed server may have to start again meanwhile, on a busy computer. */
const patience = 60_000;

/** What guests do, and how often. */
const deeds = [
  ['spin', 10],
  ['visitRoom', 4],
  ['giveCard', 2],
  ['wishForCard', 2],
  ['fulfilWish', 4],
  ['invite', 2],
  ['sayYes', 2],
  ['foundClan', 1],
  ['changeClan', 2],
  ['letIn', 2],
] as const;

/**
 * A player who taps again until the server is back. It is the same request each time: had the first one arrived, nothing may
 * happen twice. What the game itself never repeats is left to it.
 */
const stubborn = (conveyor: IRequestConveyor): IRequestConveyor => ({
  async send(call) {
    for (;;) {
      try {
        return await conveyor.send(call);
      } catch (error) {
        if (!(error instanceof Unreachable) || !(call.isRepeatable ?? call.http === 'GET')) throw error;
        await sleep(100);
      }
    }
  },
});

/** The server has understood and said no, as it may: the clan is full, the card is gone. A status from 500 on is a mistake of its own. */
const isNo = (error: unknown) => error instanceof Refused && error.status < 500;

/** One of the crowd, and their own account of what must be true of them. */
export class Guest {
  readonly id: number;
  /** The clan that they are in; empty for none. */
  clan = '';
  /** The room that they are in. */
  stay: { readonly host: Host; readonly room: SocialLiftService } | undefined;
  /** Cards that they have given away, and got from other guests. */
  readonly given: number[] = [];
  readonly received: number[] = [];
  /** Whom they have invited or said yes to. */
  readonly partners = new Set<number>();
  /** How often they have done what. */
  readonly done: Record<string, number> = {};
  readonly wrong: string[] = [];
  #clansSoFar = 0;
  #isOutOfStep = false;

  private constructor(
    private readonly session: Host,
    private readonly random: Random,
    private readonly crowd: readonly Guest[],
    private readonly slot: Slot,
    /** Cards of which they can do without a copy, once for each. */
    private readonly spares: number[],
    private readonly albumId: number,
  ) {
    this.id = Number(session.get(IGameSession).userId);
    session.on(slot.lost, (loss) => {
      if (loss !== 'outOfStep') return;
      this.#isOutOfStep = true;
      this.wrong.push(`The machine of player ${this.id} and its server are out of step.`);
    });
  }

  /** Somebody new who is at a level where all of this is open, and has some cards twice. */
  static async arrive(address: string, control: ReturnType<typeof steer>, crowd: readonly Guest[], random: Random): Promise<Guest> {
    const player = await playHeadless(address, newId());
    const session = player.open('Stubborn', [provide(IRequestConveyor, () => stubborn(player.get(IRequestConveyor)))]);
    session.own(() => player.end());
    const id = Number(session.get(IGameSession).userId);
    await control.set(id, { level: 30, coins: 100_000_000 });
    await control.grant(id, [item(SkuId.GLIM_CARDS, { totalCount: 30 })]);
    const { albums } = await session.ask(CollectiblesServer.brief);
    const albumId = albums.find(({ state }) => state.includes('OPENED'))!.id;
    const { cards } = await session.ask(CollectiblesServer.state, { albumId, iteration: -1 });
    const spares = cards.flatMap(({ id, count }) => (isTraded(cardWith(id)) ? range(Math.max(0, count - 1)).map(() => id) : []));
    const server = machineServer(session);
    const slot = new Slot({
      machine: await loadMachine(machine),
      server,
      screen: new BlankScreen(),
      host: session,
      smartBet: await openBets(session, machine),
      first: await server(machine, startGame()),
    });
    return new Guest(session, random, crowd, slot, spares, albumId);
  }

  get bet(): number {
    return this.slot.smartBet.currentBet.totalBet;
  }

  async play(isOver: () => boolean): Promise<void> {
    while (!isOver()) {
      // Only members play in the tournament of the clans.
      const deed = this.clan ? this.random.weighted(deeds) : 'joinAnyClan';
      try {
        if ((await this[deed]()) !== false) this.done[deed] = (this.done[deed] ?? 0) + 1;
      } catch (error) {
        if (!isNo(error)) this.wrong.push(`Player ${this.id}, ${deed}: ${String(error)}`);
      }
      await sleep(this.random.next(100));
    }
  }

  /** Waits until all that they have done has arrived, and they know what they have. */
  async settle(control: ReturnType<typeof steer>): Promise<void> {
    while (this.stay && !(await this.stay.room.tellActivity())) await sleep(100); // the connection comes back, or the stay ends
    for (let tries = 5; ; tries--) {
      await this.session.ask(ClansServer.statuses);
      const [{ balance }, { balance: shown }] = [await control.status(this.id), this.session.get(wallet).status];
      if (balance === shown) return;
      if (tries > 0) continue; // a team game may just have paid
      this.wrong.push(`Player ${this.id} sees ${shown} coins, the server ${balance}.`);
      return;
    }
  }

  leaveGame(): void {
    this.session.end();
  }

  #pickOther(isWanted: (guest: Guest) => boolean = () => true): Guest | undefined {
    return this.random.pick(this.crowd.filter((guest) => guest !== this && isWanted(guest)));
  }

  // --- their deeds; `false`: there was nothing to do ---

  /** One spin with all that it leads to, three times as fast as a player would. One that gets no answer is asked for again by the next. */
  async spin(): Promise<void> {
    this.slot.press();
    do {
      this.slot.tick(60);
      await sleep(20);
    } while (!this.slot.idle && !this.#isOutOfStep);
  }

  async joinAnyClan(): Promise<void> {
    this.clan = (await this.session.ask(ClansServer.quickJoin)).clanId;
  }

  async foundClan(): Promise<void> {
    await this.#leaveClan();
    const profile = { description: '', avatarId: '1', type: this.random.chance(0.5) ? 'PUBLIC' : 'PRIVATE', minTierToJoin: 0 };
    const { clanId } = await this.session.ask(ClansServer.create, { ...profile, name: `Guests ${this.id}-${++this.#clansSoFar}` });
    this.clan = clanId;
  }

  /** Whoever wants to be in a private clan must leave their own first, and waits until somebody lets them in. */
  async changeClan(): Promise<boolean> {
    const clanId = this.#pickOther(({ clan }) => clan !== '' && clan !== this.clan)?.clan;
    if (!clanId) return false;
    const { type } = (await this.session.ask(ClansServer.clan, { clanId })) ?? {};
    if (type === 'PRIVATE') await this.#leaveClan();
    await this.session.ask(ClansServer.join, { clanId });
    if (type !== 'PRIVATE') return ((this.clan = clanId), true);
    const isIn = async () => (await this.session.ask(ClansServer.statuses)).statuses.some(({ status }) => status === 'JOINED');
    for (let looks = 10; looks > 0 && !(await isIn()); looks--) await sleep(200);
    await this.session.ask(ClansServer.cancelJoining, { clanId });
    if (await isIn()) this.clan = clanId;
    return this.clan !== '';
  }

  async #leaveClan(): Promise<void> {
    await this.session.ask(ClansServer.leave);
    this.clan = '';
  }

  async letIn(): Promise<boolean> {
    const { users } = await this.session.ask(ClansServer.joinRequests);
    for (const { userId } of users) await this.session.ask(ClansServer2.confirm, { userId });
    return users.length > 0;
  }

  /** For what somebody else in the clan has twice. */
  async wishForCard(): Promise<boolean> {
    const card = this.random.pick(this.#pickOther(({ clan, spares }) => clan === this.clan && spares.length > 0)?.spares ?? []);
    if (!card) return false;
    const wish = { feature: cardFeature, itemId: String(card), itemGroupId: String(this.albumId) };
    await this.session.ask(WallTradeServer.ask, { clanId: this.clan, ...wish });
    return true;
  }

  async fulfilWish(): Promise<boolean> {
    const { messages } = await this.session.ask(WallServer.messages, { wallId: this.clan, channels: ['TRADE'], count: 100 });
    const wishes = (messages ?? []).flatMap(({ assetId, payload }) => (assetId === 'wall_wished' && payload ? payload : []));
    const isOurs = ({ feature, itemId, requesterUserId }: (typeof wishes)[number]) =>
      feature === cardFeature && this.spares.includes(Number(itemId)) && requesterUserId !== String(this.id);
    const wish = this.random.pick(wishes.filter(isOurs));
    if (!wish) return false;
    await this.session.ask(WallTradeServer.sendItem, { clanId: this.clan, tradeId: wish.orderId });
    this.#book(Number(wish.itemId), Number(wish.requesterUserId));
    return true;
  }

  async giveCard(): Promise<boolean> {
    const [card, friend] = [this.random.pick(this.spares), this.#pickOther()];
    if (!card || !friend) return false;
    await this.session.ask(CollectiblesServer.give, { friendId: String(friend.id), cards: [{ id: card, count: 1 }] });
    this.#book(card, friend.id);
    return true;
  }

  #book(card: number, to: number): void {
    this.spares.splice(this.spares.indexOf(card), 1);
    this.given.push(card);
    this.crowd.find(({ id }) => id === to)?.received.push(card); // residents keep no albums
  }

  async invite(): Promise<boolean> {
    const other = this.#pickOther();
    if (!other) return false;
    await this.session.ask(MatchingServer.invite, { featureName: pairFeature, userId: String(other.id), domain: 'friend' });
    this.partners.add(other.id);
    return true;
  }

  async sayYes(): Promise<boolean> {
    const invitations = await this.session.ask(MatchingServer.getAllInvitations, { featureName: pairFeature });
    const from = this.random.pick(invitations.in);
    if (!from) return false;
    await this.session.ask(MatchingServer.accept, { featureName: pairFeature, userId: from.userId });
    this.partners.add(Number(from.userId));
    return true;
  }

  visitRoom(): Promise<void> {
    if (!this.stay) return this.#enterRoom();
    return this.random.chance(0.3) ? this.#leaveRoom() : this.stay.room.changeCurrentUserPosition(this.random.pick(seats)!);
  }

  async #enterRoom(): Promise<void> {
    const host = this.session.child();
    const room = new SocialLiftService(host);
    const stay = (this.stay = { host, room });
    const end = () => {
      if (this.stay === stay) this.stay = undefined;
      host.end();
    };
    // Both end a player's visit, too.
    host.on(room.gateway.connectionLost, end);
    host.on(room.wasPutOut, end);
    const no = () => false; // the server has ended meanwhile
    const joined = host.next(room.userJoinAccepted).then(() => false, no);
    const isConnected = await room.connect({ machineId: machine, notOnFloor: '' }).then(() => true, no);
    if (!isConnected) return end();
    const isLate = await Promise.race([joined, host.delay(patience).then(() => true, no)]);
    if (!isLate) return undefined;
    end();
    throw new Error(`The room has not let the player in for ${patience / 1000} s.`);
  }

  async #leaveRoom(): Promise<void> {
    const { host, room } = this.stay!;
    await room.leaveRoom(host, LeaveReason.LEAVE);
    this.stay = undefined;
    host.end();
  }
}
