/** The boss has hidden 24 multipliers in as many vaults. The team opens them in turn, and he offers to buy everybody out. */

import { clock } from '../../../runtime/clock.ts';
import { range, sum } from '../../../runtime/numbers.ts';
import type { Random } from '../../../runtime/random.ts';
import { seeded } from '../../../stand-in/residents.ts';
import type { TeamGameRules, TeamPlayer } from '../rules.stand-in.ts';
import { decisions, firstDecision, type GlimBossState, lastLevel } from './state.ts';

/** In bets, the lowest first: those that the team wants to find early. */
const values = [1, 1, 2, 2, 3, 4, 5, 6, 7, 8, 9, 10, 12, 14, 16, 18, 20, 24, 28, 32, 40, 50, 75, 100];
/** Vaults that are opened in each level; the first of all is kept closed for the team. */
const picksIn = [0, 6, 5, 4, 3, 2, 2];
/** What the boss pays of what the closed vaults are worth: more, the longer the team holds out. */
const generosity = [0, 0.35, 0.5, 0.62, 0.75, 0.88, 1];
const boosterTypes = ['RED', 'GREEN', 'BLUE'];
const boosterGain = 1.25;
const waits = { pick: 7000, offer: 11_000, trade: 10_000, end: 4000 };

interface BossState extends Omit<GlimBossState, 'team'> {
  team: Record<string, unknown>;
}

/** Which multiplier lies in a vault. The server knows, and nobody else until it is open. */
const hiddenIn = (uid: string, vault: number): number => seeded('boss', uid).shuffle(range(values.length))[vault]!;
const boosterIn = (uid: string, vault: number): string | undefined =>
  boosterTypes[seeded('boosters', uid).sample(range(values.length), boosterTypes.length).indexOf(vault)];

const closedVaults = (state: BossState) => range(values.length).filter((id) => !state.selectedItems.some((item) => item.id === id));
const worthOf = (state: BossState) => {
  const ids = [state.firstPickedId, ...closedVaults(state)];
  return sum(ids.map((id) => values[hiddenIn(state.uid, id)]!)) / ids.length;
};
const active = (state: BossState) => state.players.filter(({ finishedGame }) => !finishedGame);

/** The next one of those who still play and are there. */
function passTurn(state: BossState, players: readonly TeamPlayer[]): void {
  const there = active(state).filter(({ userId }) => !players.find((one) => one.userId === userId)?.hasLeft);
  const queue = there.length > 0 ? there : active(state);
  const now = queue.findIndex(({ next }) => next);
  for (const player of state.players) player.current = player.next = false;
  if (queue.length === 0) return;
  queue[Math.max(0, now)]!.current = true;
  queue[(Math.max(0, now) + 1) % queue.length]!.next = true;
}

function startLevel(state: BossState, level: number): void {
  Object.assign(state, { level, levelStarted: true, picksLeft: picksIn[level]!, offerRound: false });
  for (const player of state.players) Object.assign(player, { offered: false, itemInfo: undefined });
}

function openVault(state: BossState, picker: string, vault: number): void {
  const multiplierId = hiddenIn(state.uid, vault);
  state.selectedItems.push({ id: vault, userId: picker, multiplierId, level: state.level });
  state.multiplierInfos[multiplierId]!.opened = true;
  const type = boosterIn(state.uid, vault);
  state.boosterApplied = type ? { type, vaultId: vault } : undefined;
  if (state.boosterApplied) state.boosters.push(state.boosterApplied);
  state.modifiedMultiplierInfos = state.multiplierInfos.map((info) => ({
    ...info,
    value: info.value * boosterGain ** state.boosters.length,
  }));
}

function makeOffer(state: BossState): void {
  const offer = worthOf(state) * generosity[state.level]! * boosterGain ** state.boosters.length;
  if (state.offer > 0) state.offerHistory.push(state.offer);
  Object.assign(state, { offerRound: true, offer: Math.max(1, Math.round(offer)) });
  for (const player of active(state)) Object.assign(player, { offered: true, itemInfo: undefined });
}

function end(state: BossState): void {
  state.gameOver = true;
  for (const player of state.players) player.current = player.next = false;
}

export const bossRules: TeamGameRules<BossState> = {
  begin(uid, players) {
    const state: BossState = {
      uid,
      roundId: 0,
      level: 1,
      levelStarted: true,
      picksLeft: picksIn[1]!,
      firstPickedId: seeded('kept', uid).next(values.length),
      offerRound: false,
      offer: 0,
      offerHistory: [],
      keepMultiplier: 0,
      tradeMultiplier: 0,
      multiplierInfos: values.map((value, id) => ({ id, value, opened: false })),
      modifiedMultiplierInfos: [],
      boosters: [],
      boosterApplied: undefined,
      selectedItems: [],
      players: players.map(({ userId, userName, characterType, slotId }, i) => ({
        userId,
        userName,
        slotId,
        characterId: characterType,
        multiplier: 0,
        next: i === 0,
        current: false,
        finishedGame: false,
        offered: false,
        itemInfo: undefined,
        offeredLevelId: 0,
        currentGambleItem: undefined,
      })),
      team: Object.fromEntries(players.map(({ userId }) => [userId, {}])),
      eventTs: clock.now(),
      timerStartedTs: clock.now(),
      wait: waits.pick,
      autoClick: false,
      gameOver: false,
    };
    state.selectedItems.push({ id: state.firstPickedId, userId: '', multiplierId: -1, level: 0 });
    return state;
  },

  waits: ({ wait }) => wait,
  // The turn is over as soon as the player has chosen; an offer leaves everybody their time.
  isAwaited: (state, userId, choice) =>
    choice < firstDecision || choice === decisions.SURPRISE
      ? !state.offerRound && state.picksLeft > 0 && state.players.some((one) => one.userId === userId && one.next)
      : false,

  next(state, players, choices, chance) {
    state.levelStarted = false;
    state.boosterApplied = undefined;
    const choiceOf = (userId: string, yes: number, no: number, share: number) => {
      const chosen = choices[userId];
      if (chosen === yes || chosen === no) return chosen;
      return players.find((one) => one.userId === userId)?.isReal ? no : chance.chance(share) ? yes : no;
    };
    if (state.offerRound) {
      for (const player of active(state)) {
        const id = choiceOf(player.userId, decisions.ACCEPT, decisions.DECLINE, 0.06 + 0.05 * state.level);
        player.itemInfo = { id };
        if (id === decisions.ACCEPT) Object.assign(player, { multiplier: state.offer, finishedGame: true, offeredLevelId: state.level });
      }
      if (active(state).length === 0) end(state);
      else {
        startLevel(state, state.level + 1);
        if (!active(state).some(({ next }) => next)) active(state)[0]!.next = true;
      }
    } else if (state.picksLeft > 0) pick(state, players, choices, chance);
    else if (state.level < lastLevel) makeOffer(state);
    else {
      for (const player of active(state)) {
        const id = choiceOf(player.userId, decisions.TRADE, decisions.KEEP, 0.5);
        Object.assign(player, { itemInfo: { id }, multiplier: id === decisions.TRADE ? state.tradeMultiplier : state.keepMultiplier });
      }
      end(state);
    }
    const isDeciding = !state.offerRound && state.picksLeft === 0 && state.level === lastLevel;
    const wait = state.gameOver ? waits.end : state.offerRound ? waits.offer : isDeciding ? waits.trade : waits.pick;
    Object.assign(state, { eventTs: clock.now(), timerStartedTs: clock.now(), wait });
  },

  winOf: ({ players }, userId) => players.find((one) => one.userId === userId)?.multiplier ?? 0,
};

function pick(state: BossState, players: readonly TeamPlayer[], choices: Readonly<Record<string, number>>, chance: Random): void {
  passTurn(state, players);
  const picker = state.players.find(({ current }) => current);
  const chosen = picker && choices[picker.userId];
  const closed = closedVaults(state);
  state.autoClick = chosen === undefined || !closed.includes(chosen);
  openVault(state, picker?.userId ?? '', state.autoClick ? chance.pick(closed)! : chosen!);
  state.picksLeft--;
  if (state.picksLeft > 0 || state.level < lastLevel) return;
  const gain = boosterGain ** state.boosters.length;
  state.keepMultiplier = Math.round(values[hiddenIn(state.uid, state.firstPickedId)]! * gain);
  state.tradeMultiplier = Math.round(values[hiddenIn(state.uid, closedVaults(state)[0]!)]! * gain);
}
