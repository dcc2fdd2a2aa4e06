/** How the server plays bonus games, and which of them a player holds. */

import { editionKey } from '../machine/editions.ts';
import type { MachineState } from '../machine/stand-in/server-spin.ts';
import { Random } from '../runtime/random.ts';
import { declareOnce } from '../stand-in/declare-once.ts';
import { raise, serverEvent, Spun } from '../stand-in/events.ts';
import { keeps, type Player } from '../stand-in/player.ts';
import { refuse } from '../stand-in/refusal.ts';
import type { BonusGameEntry } from './api.ts';

/** What a game brings: coins in bets, and free spins in its machine. */
export interface BonusPrize {
  readonly bets?: number;
  readonly freeSpins?: number;
  readonly mode?: number;
  /** Of the machine's paying icons, by rank: it is wild until its free spins end. */
  readonly wildIcon?: number;
}

/** Who plays it, and in which machine; 0 for a reward. */
interface Owner {
  readonly player: Player;
  readonly machine: number;
}

/** The rules of one game. `G` is the game with all that it hides: plain data, which is saved after each choice. */
export interface BonusRules<G extends object> {
  readonly types: readonly string[];
  /** Deals a new game. `owner` is missing while a machine is tuned. */
  begin(random: Random, owner?: Owner): G;
  /** What the player may choose now; all else is refused. */
  choices(game: G): readonly number[];
  play(game: G, choice: number, random: Random, owner?: Owner): void;
  /** As soon as there is one, the game is over and paid. */
  prize(game: G): BonusPrize | undefined;
  /** What the client may know: as the answer to a choice, or without one as the preview. Its coins are so many bets. */
  tell(game: G, bet: number, choice?: number): object;
}

const rulesByType = new Map<string, BonusRules<any>>();

/** In a `stand-in.ts`. The machine whose spins win the game also names the rules in its `rules.stand-in.ts`: `bonusGames: [presents]`. */
export function playsBonusGame<G extends object>(rules: BonusRules<G>): BonusRules<G> {
  for (const type of rules.types) {
    declareOnce('bonus game', type);
    rulesByType.set(type, rules);
  }
  return rules;
}

/** All types of the game that has this one among them: `const typesWith = typesIn(entries)`, for the entries of `bonus-games.ts`. */
export const typesIn =
  (entries: readonly Pick<BonusGameEntry, 'types'>[]) =>
  (type: string): readonly string[] => {
    const entry = entries.find(({ types }) => types.includes(type));
    if (!entry)
      throw new Error(`No bonus game here has the type "${type}". There are ${entries.flatMap(({ types }) => types).join(', ')}.`);
    return entry.types;
  };

interface Renaming {
  readonly to: string;
  readonly isOlder: (game: object) => boolean;
}
const renamings = new Map<string, Renaming>();

/**
 * These rules have got types of their own: `renamed({ old: 'new' }, isOlder)`. What players hold under an old type is played to its
 * end by the rules that have dealt it, and a reward that still names one without rules brings the game under its new type.
 */
export function renamed(types: Readonly<Record<string, string>>, isOlder: Renaming['isOlder']): void {
  for (const [type, to] of Object.entries(types)) renamings.set(type, { to, isOlder });
}
function currentType({ type, game }: Pick<HeldGame, 'type' | 'game'>): string {
  const renaming = renamings.get(type);
  if (!renaming) return type;
  return (game ? renaming.isOlder(game) : !rulesByType.has(type)) ? renaming.to : type;
}

/** In the quest edition of a machine its game has a type of its own, if anybody plays that. */
export function typeIn(machine: number, type: string): string {
  const own = editionKey(machine, type);
  return rulesByType.has(own) ? own : type;
}

/** Those that are played away from machines, too. One that is only sold has no other edition. */
export const rewardTypes = (): string[] =>
  [...rulesByType.keys()].filter((type) => type.endsWith('_mfe') && rulesByType.has(type.slice(0, -'_mfe'.length)));

interface HeldGame<G extends object = object> {
  readonly gameId: string;
  readonly type: string;
  /** 0 for a reward that is played away from machines. */
  readonly machine: number;
  readonly bet: number;
  /** Missing where no rules are known: the game is kept until somebody writes them. */
  readonly game?: G;
}
const gamesOf = keeps('bonusGames', () => ({ count: 0, held: [] as HeldGame[] }));

const chance = new Random();

/** Gives the player a game, which waits until they play it. Stories and tests say how it stands: `{ type, bet, game }`. */
export function holdBonusGame(
  player: Player,
  { type, bet, machine = 0, game }: Partial<HeldGame> & Pick<HeldGame, 'type' | 'bet'>,
): string {
  const games = gamesOf(player);
  const gameId = `${player.id}-${++games.count}`;
  const deal = () => rulesByType.get(currentType({ type }))?.begin(chance, { player, machine });
  games.held.push({ gameId, type, machine, bet, game: game ?? deal() });
  return gameId;
}

/** Those that are open, and those whose end the player has not seen. */
export const heldBonusGames = (player: Player, type = ''): readonly HeldGame[] =>
  gamesOf(player).held.flatMap((held) => {
    const current = currentType(held);
    return !type || [held.type, current].includes(type) ? { ...held, type: current } : [];
  });

export const heldBonusGame = (player: Player, id: string): HeldGame | undefined =>
  heldBonusGames(player).find(({ gameId }) => gameId === id);

const find = (player: Player, gameId: string) =>
  gamesOf(player).held.find((held) => held.gameId === gameId) ?? refuse(404, `No bonus game ${gameId} is held.`);

function rulesOf(held: HeldGame): BonusRules<any> {
  const rules = rulesByType.get(currentType(held));
  return rules && held.game ? rules : refuse(422, `Nobody knows how to play the bonus game "${held.type}".`);
}

const machineOf = ({ player, machine }: Owner) => player.kept.get(`machine ${machine}`) as MachineState | undefined;

/** A bonus game has made this icon wild in the free spins that run. */
export function makeWild({ freeSpins }: Pick<MachineState, 'freeSpins'>, wildIcon: number): void {
  freeSpins.wildIcons = [...(freeSpins.wildIcons ?? []), wildIcon];
}
export const wildIconsOf = (owner?: Owner): readonly number[] => (owner && machineOf(owner)?.freeSpins.wildIcons) ?? [];

const prizeOf = (held: HeldGame): BonusPrize => rulesOf(held).prize(held.game) ?? {};
const outcomeOf = (held: HeldGame) => {
  const { bets = 0, freeSpins = 0, mode = 0 } = prizeOf(held);
  return { win: Math.round(bets * held.bet), freeSpins, mode };
};

/** All that the client gets to know of a game, as it stands. */
export function told(player: Player, gameId: string, choice?: number): object {
  const held = find(player, gameId);
  const rules = rulesOf(held);
  return { ...rules.tell(held.game, held.bet, choice), gameOver: rules.prize(held.game) !== undefined, knowsGuid: true };
}

/** Plays one choice. The last one pays. */
export function choose(player: Player, gameId: string, choice: number): object {
  const held = find(player, gameId);
  const rules = rulesOf(held);
  if (rules.prize(held.game) || !rules.choices(held.game).includes(choice)) refuse(409, `${choice} cannot be chosen now.`);
  rules.play(held.game, choice, chance, { player, machine: held.machine });
  if (rules.prize(held.game)) pay(player, held);
  return told(player, gameId, choice);
}

/** They begin as soon as the machine asks how it stands. `multiplier`: of this series alone. */
export function addFreeSpins(state: MachineState, count: number, how: { readonly mode?: number; readonly multiplier?: number } = {}): void {
  const { left, total, initialWin } = state.freeSpins;
  Object.assign(state.freeSpins, { ...how, left: left + count, total: total + count, initialWin: total ? initialWin : state.series });
}
export const stateAt = (player: Player, machine: number): MachineState | undefined => machineOf({ player, machine });

/** A game is over, and paid. Its machine may make more of what it has brought. */
export const BonusGamePlayed = serverEvent<{ readonly type: string; readonly machine: number; readonly prize: BonusPrize }>();

function pay(player: Player, held: HeldGame): void {
  const { win, freeSpins, mode } = outcomeOf(held);
  const { wildIcon } = prizeOf(held);
  const { machine, bet } = held;
  player.coins += win;
  const state = machineOf({ player, machine });
  if (state) {
    state.series += win;
    if (wildIcon !== undefined) makeWild(state, wildIcon);
    if (freeSpins) addFreeSpins(state, freeSpins, { mode });
  }
  if (machine) raise(player, Spun, { machine, kind: 'bonus', bet, win });
  raise(player, BonusGamePlayed, { type: currentType(held), machine, prize: prizeOf(held) });
}

/** The player has seen the end, and the machine goes on from what the game has brought. */
export function finish(player: Player, gameId: string) {
  const held = find(player, gameId);
  if (!rulesOf(held).prize(held.game)) refuse(409, `The bonus game ${gameId} is not over.`);
  const games = gamesOf(player);
  games.held = games.held.filter((other) => other !== held);
  const state = machineOf({ player, machine: held.machine });
  if (state) state.wentOn = true;
  return outcomeOf(held);
}

/** For tuning, which has no player who could choose: any choice is as good as another. */
export function playOut({ types, begin, choices, play, prize }: BonusRules<any>, random: Random): BonusPrize {
  const game: object = begin(random);
  for (let picks = 0; picks < 1000; picks++) {
    const won = prize(game);
    if (won) return won;
    play(game, random.pick(choices(game)) ?? 0, random);
  }
  throw new Error(`The bonus game "${types[0]}" does not come to an end.`);
}
