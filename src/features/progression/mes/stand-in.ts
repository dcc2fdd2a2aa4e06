/*
 * Plays the server's side of the event: it holds each player's balance, missions and milestones
 * for a season and answers the client's requests. Counted play comes in through pursues, which
 * turns finished missions into pearls, spends these on milestones and tells the client. Reaching a
 * milestone pays nothing yet; pay does that, on a claim or when the season ends. All of this works
 * on the one event that eventOf gives for a player.
 */
import { clock } from '../../../runtime/clock.ts';
import { isOn, timingOf } from '../../../stand-in/flags.ts';
import { goal, isReached, pursues } from '../../../stand-in/goals.ts';
import { coinsAndGems, grant, type Item } from '../../../stand-in/inventory.ts';
import { operators, picture, text } from '../../../stand-in/operators.ts';
import { tell } from '../../../stand-in/people.ts';
import type { Player, ReadOnly } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { type Season, seasonal } from '../../../stand-in/time.ts';
import { MesServer, MesUpdated } from './server.ts';

/**
 * Goes out with the config and with each update, as the client finds the event that an update
 * belongs to by it.
 */
const energyType = 'PEARLS';
/** Every other dive is one by night, with an art of its own. */
export const nightSkin = 'mes_night_dive';

/** Each time that one is done, it asks for half as much again. */
const plan = [
  { id: 'spins', type: 'spins', target: 25, energy: 8 },
  { id: 'wins', type: 'wins', target: 12, energy: 10 },
  { id: 'harbour', type: 'spins', target: 20, energy: 14, machineId: 585 },
  { id: 'bigWins', type: 'bigWins', target: 1, energy: 20 },
] as const;
/** In pearls; prizes in bets. */
const prizes = [
  { price: 10, bets: 4 },
  { price: 20, bets: 8, gems: 5 },
  { price: 35, bets: 14 },
  { price: 50, bets: 22, gems: 15 },
  { price: 80, bets: 50, gems: 40 },
];

/** For all of them. */
const grandPrize = { bets: 100, gems: 60 };
const prizeOf = (player: Player, { bets, gems = 0 }: { readonly bets: number; readonly gems?: number }) => coinsAndGems(player, bets, gems);

/**
 * Prizes are worked out here, once for the season's event, so what is listed and what is paid are
 * the same skus. Odd season ids get the night skin: 7 has it, 8 has not. A mission without a
 * machineId gets no machines entry at all.
 */
const freshEvent = (player: Player, { id }: Season) => ({
  assetId: id % 2 ? nightSkin : '',
  balance: 0,
  isShown: false,
  missions: plan.map((mission) => ({
    ...goal({
      counts: mission.type,
      target: mission.target,
      ...('machineId' in mission && { machines: [mission.machineId] }),
    }),
    id: mission.id as string,
    energy: mission.energy as number,
    machineId: 'machineId' in mission ? mission.machineId : undefined,
  })),
  milestones: prizes.map((prize, i) => ({
    id: i + 1,
    price: prize.price,
    isReached: false,
    isClaimed: false,
    skus: prizeOf(player, prize),
  })),
  grandPrize: prizeOf(player, grandPrize),
});
type Event = ReturnType<typeof freshEvent> & { readonly season: Season };

const isComplete = ({ milestones }: ReadOnly<Pick<Event, 'milestones'>>) => milestones.every(({ isClaimed }) => isClaimed);

/** The last prize brings the grand one with it. */
function pay(player: Player, event: Pick<Event, 'milestones' | 'grandPrize'>, id?: number): Item[] {
  // Without an id, all that are reached and unclaimed are due, which the season's end relies on.
  // One claimed before is filtered out, so asking again finds nothing due.
  const due = event.milestones.filter((one) => one.isReached && !one.isClaimed && (id === undefined || one.id === id));
  // Marked before isComplete looks, or the last claim would not count itself and the grand prize
  // would not come.
  for (const one of due) one.isClaimed = true;
  const skus = due.flatMap((one) => one.skus);
  // The check on due keeps a repeated claim on a complete event from paying the grand prize once
  // more.
  return grant(player, due.length > 0 && isComplete(event) ? [...skus, ...event.grandPrize] : skus);
}

/** What is earned and not claimed when it ends is paid all the same. */
export const eventOf = seasonal('mes', timingOf('Mes'), freshEvent, (player, last) => void pay(player, last));
const runningFor = (player: Player): Event | undefined => (isOn(player, 'Mes') ? eventOf(player) : undefined);

const sourcesOf = ({ missions }: ReadOnly<Event>) =>
  missions.map(({ id, counts, target, progress, energy, machineId }) => ({
    id,
    type: counts,
    target,
    progress,
    energy,
    machineId,
    appendInAnyGame: !machineId,
    description: '',
  }));

function recordOf(event: ReadOnly<Event>) {
  const { balance, milestones } = event;
  // The first unreached one is ACTIVE, those after it are LOCKED. With three reached and one
  // claimed, the rewards read CLAIMED, AVAILABLE, AVAILABLE, LOCKED, LOCKED.
  const next = milestones.find((one) => !one.isReached);
  return {
    energyBalance: balance,
    energySources: sourcesOf(event),
    cycles: [
      {
        id: 1,
        status: next ? ('ACTIVE' as const) : ('PENDING_COMPLETE' as const),
        milestones: milestones.map((one) => ({
          id: one.id,
          energyPrice: one.price,
          status: one.isReached ? ('COMPLETED' as const) : one === next ? ('ACTIVE' as const) : ('LOCKED' as const),
          reward: { status: one.isClaimed ? ('CLAIMED' as const) : one.isReached ? ('AVAILABLE' as const) : ('LOCKED' as const) },
        })),
        reward: { status: isComplete(event) ? ('CLAIMED' as const) : ('LOCKED' as const) },
      },
    ],
  };
}

/** Milestones that stay as they are need not be told. */
function tellUpdate(player: Player, missionId: string, energyDelta: number): void {
  const event = eventOf.peek(player);
  // Only earned energy moves milestones, so with a delta of 0 the cycles go out empty, beside the
  // balance and the missions.
  const record = energyDelta > 0 ? recordOf(event) : { energyBalance: event.balance, energySources: sourcesOf(event), cycles: [] };
  tell(player, MesUpdated, { energyType, energyDelta, missionId, ...record }, { confirm: false });
}

pursues(
  eventOf,
  (player, event) => (isOn(player, 'Mes') ? event(player).missions : []),
  (player, missions) => {
    // Found before the loop, because a finished mission starts over there and would then pass for
    // one that goes on.
    const goesOn = missions.find((mission) => !isReached(mission));
    for (const mission of missions.filter(isReached)) {
      const event = eventOf(player);
      event.balance += mission.energy;
      mission.progress = 0;
      // Rounded up to keep targets whole: 25 spins become 38, then 57.
      Object.assign(mission, { target: Math.ceil(mission.target * 1.5) });
      for (const milestone of event.milestones) {
        if (milestone.isReached) continue;
        // Milestones are bought in order, so no later one is reached before an earlier one. From
        // 0, spins bring 8, too little for the first price of 10; wins bring 10 more, which makes
        // 18, reaches it and leaves 8 towards the next at 20.
        if (event.balance < milestone.price) break;
        event.balance -= milestone.price;
        milestone.isReached = true;
      }
      tellUpdate(player, mission.id, mission.energy);
    }
    if (goesOn) tellUpdate(player, goesOn.id, 0); // for all that go on: each update has every mission in it
  },
);

operators({
  assets: {
    [nightSkin]: [
      picture('sku_icon', 'MESNight/pearl'),
      text('promo_title', 'mes_nightTitle'),
      text('arena_subtitle_format', 'mes_nightSubtitle'),
      picture('arena_missions_bg', 'MESNight/water'),
    ],
  },
});

export const mesStandIn = standIn(MesServer, {
  events(player) {
    const event = runningFor(player);
    if (!event) return { events: [] };
    const milestones = event.milestones.map(({ id, price, skus }) => ({ id, energyPrice: price, reward: { skus } }));
    const config = {
      energyType,
      expirationTime: event.season.endsAt - clock.now(),
      assetId: event.assetId,
      energySources: sourcesOf(event),
      cycles: [{ id: 1, reward: { skus: event.grandPrize }, milestones }],
    };
    return { events: [{ mechanicType: 'LINEAR', shown: event.isShown, config, state: recordOf(event) }] };
  },
  shown(player) {
    const event = runningFor(player);
    if (event) event.isShown = true;
    return {};
  },
  claim(player, { milestoneId }) {
    const event = runningFor(player) ?? refuse(410, 'This event has ended.');
    const milestone = event.milestones.find(({ id }) => id === milestoneId);
    // An unknown id finds no milestone and is refused just as an unreached one is.
    if (!milestone?.isReached) refuse(409, `Milestone ${milestoneId} is not reached.`);
    return { rewards: pay(player, event, milestoneId) };
  },
});
