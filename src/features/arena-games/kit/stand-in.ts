/** The server's side of every game on it. A game declares its board with `playsArenaGame` in its own stand-in. */

import { clock } from '../../../runtime/clock.ts';
import type { Flag } from '../../../runtime/server/flags.ts';
import { spinWorth } from '../../../stand-in/economy.ts';
import { hears, Spun } from '../../../stand-in/events.ts';
import { canStillPlay, isOn, timingOf } from '../../../stand-in/flags.ts';
import { grants } from '../../../stand-in/inventory.ts';
import { keptForSeason, nowOrNextSeason } from '../../../stand-in/next-season.ts';
import { tell } from '../../../stand-in/people.ts';
import { keeps, type Part, type Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { type Season, seasonal } from '../../../stand-in/time.ts';
import { listsAs } from '../../shared/feature-lifecycle/stand-in.ts';
import { FeatureGameServer, TokensUpdated } from './server.ts';

export interface ArenaGameRules<S extends object> {
  readonly gameType: string;
  readonly flag: Flag;
  /** What the player begins with, can earn at most, and how many spins with their usual bet bring one. */
  readonly tokens: { readonly first: number; readonly limit: number; readonly spins: number };
  /** The reward item that brings tokens beyond the limit. */
  readonly tickets?: string;
  /** The reward items that bring boosters, each with the field of the state that counts them. */
  readonly boosters?: Readonly<Record<string, { [K in keyof S]: S[K] extends number ? K : never }[keyof S]>>;
  /** What the game keeps of a player for one season. */
  readonly begin: (player: Player, season: Season) => S;
  /** What `getBoardState` answers beside the tokens. */
  readonly board: (player: Player, state: S) => object;
  /** Plays a move, grants what it brings, and answers it. A refusal costs no token. */
  readonly play: (player: Player, state: S, ...playArguments: readonly unknown[]) => object;
  /** In tokens; one unless said. A booster is paid otherwise. */
  readonly price?: (state: S, ...playArguments: readonly unknown[]) => number;
  /** When a season is over, once: what the player had begun to win. */
  readonly end?: (player: Player, state: S) => void;
}

interface Purse {
  organic: number;
  extra: number;
}
interface Played extends Purse {
  readonly state: object;
  /** How many boosters of each kind were bought or won. They are used after those that everybody begins with. */
  extraBoosters?: Record<string, number>;
}
interface Running {
  readonly rules: ArenaGameRules<any>;
  /** Boards are large: whoever changes nothing looks at them with `peek`. */
  readonly partOf: Part<Played & { readonly season: Season }>;
}
const games = new Map<string, Running>();

/** The way to the next token in percent, by game. It lies apart from the boards, since every spin goes on with it. */
const progressOf = keeps('arena-games progress', (): Record<string, number> => ({}));

const gameNamed = (id: string): Running => games.get(id) ?? refuse(404, `There is no game ${id}.`);
/** What the player has in a game that runs now. */
function runningPartOf(player: Player, { rules, partOf }: Running) {
  const part = isOn(player, rules.flag) ? partOf.peek(player) : undefined;
  return part && clock.now() < part.season.endsAt ? part : undefined;
}

const canStillMove = (player: Player, { rules, partOf }: Running) => canStillPlay(player, rules.flag, partOf(player).season);

function widgetInfoOf(player: Player, id: string, { rules }: Running, { organic, extra, season }: ReturnType<Running['partOf']['peek']>) {
  return {
    gameId: `${id}-${season.id}`,
    gameType: rules.gameType,
    organicTokens: { amount: organic, limit: rules.tokens.limit, nextTokenPercentage: Math.floor(progressOf.peek(player)[id] ?? 0) },
    extraTokenAmount: extra,
  };
}
/** Nothing while the game doesn't run. */
function tellTokens(player: Player, id: string, game: Running, part = runningPartOf(player, game)): void {
  if (part) tell(player, TokensUpdated, { featureGameId: id, ...widgetInfoOf(player, id, game, part) }, { confirm: false });
}

const amountsOf = ({ organic, extra }: Purse) => ({ organicTokenAmount: organic, extraTokenAmount: extra });

export interface StandInArena<S> {
  /** What the game keeps of the player. */
  readonly stateOf: (player: Player) => S;
  readonly giveTokens: (player: Player, amount: number) => void;
  /** False if the player has none. */
  readonly takeToken: (player: Player) => boolean;
}

/** `const tumblefold = playsArenaGame('TUMBLEFOLD', { … })` */
export function playsArenaGame<S extends object>(id: string, rules: ArenaGameRules<S>): StandInArena<S> {
  const name = `arena-game.${id}`;
  const boosters = Object.entries(rules.boosters ?? {}) as [skuId: string, field: string][];
  const countsIn = ({ state }: Played) => state as Record<string, number>;
  function addBoosters(part: Played, field: string, amount: number): void {
    countsIn(part)[field]! += amount;
    part.extraBoosters = { ...part.extraBoosters, [field]: (part.extraBoosters?.[field] ?? 0) + amount };
  }
  const partOf = seasonal(
    name,
    timingOf(rules.flag),
    (player, season) => {
      progressOf(player)[id] = 40; // so that players see where the next one comes from
      const part: Played & { readonly state: S } = { organic: rules.tokens.first, extra: 0, state: rules.begin(player, season) };
      return part;
    },
    (player, last) => rules.end?.(player, last.state),
    (player, last, next) => {
      next.extra = keptForSeason(player, name, next.season, last.extra);
      for (const [skuId, field] of boosters) {
        const left = Math.min(countsIn(last)[field]!, last.extraBoosters?.[field] ?? 0);
        addBoosters(next, field, keptForSeason(player, skuId, next.season, left));
      }
    },
  );
  const game: Running = { rules, partOf };
  games.set(id, game);
  listsAs(rules.flag, id);

  const giveTokens = (player: Player, amount: number) => {
    const purse = partOf(player);
    purse.extra += nowOrNextSeason(player, name, purse.season, amount);
    if (amount > 0) tellTokens(player, id, game);
  };
  const takeToken = (player: Player) => {
    const purse = partOf(player);
    const from = purse.organic > 0 ? 'organic' : 'extra';
    if (purse[from] <= 0 || clock.now() >= purse.season.endsAt) return false;
    purse[from]--;
    tellTokens(player, id, game);
    return true;
  };
  function giveBoosters(player: Player, skuId: string, field: string, amount: number): void {
    const part = partOf(player);
    if (amount > 0) addBoosters(part, field, nowOrNextSeason(player, skuId, part.season, amount));
  }
  if (rules.tickets) grants(rules.tickets, (player, { amount = 1 }) => giveTokens(player, amount));
  for (const [skuId, field] of boosters) grants(skuId, (player, { amount = 1 }) => giveBoosters(player, skuId, field, amount));

  hears(Spun, (player, { kind, bet }) => {
    const part = kind === 'spin' ? runningPartOf(player, game) : undefined;
    const { limit, spins } = rules.tokens;
    if (!part || part.organic >= limit) return;
    const progress = progressOf(player);
    const before = progress[id] ?? 0;
    const now = before + (100 / spins) * spinWorth(player, bet);
    progress[id] = now < 100 ? now : 0;
    if (now >= 100) partOf(player).organic++;
    if (Math.floor(now) !== Math.floor(before)) tellTokens(player, id, game, part); // players see whole percents
  });

  return { stateOf: (player) => partOf(player).state, giveTokens, takeToken };
}

export const arenaGamesStandIn = standIn(FeatureGameServer, {
  getWidgetInfo(player, { featureGameId }) {
    const game = gameNamed(featureGameId);
    const part = runningPartOf(player, game);
    return part && widgetInfoOf(player, featureGameId, game, part);
  },

  getBoardState(player, { featureGameId }) {
    const game = gameNamed(featureGameId);
    if (!canStillMove(player, game)) refuse(410, `${featureGameId} has ended.`);
    const part = game.partOf(player);
    return { ...amountsOf(part), ...game.rules.board(player, part.state) };
  },

  play(player, { featureGameId, playArguments }) {
    const game = gameNamed(featureGameId);
    if (!canStillMove(player, game)) refuse(410, `${featureGameId} has ended.`);
    const part = game.partOf(player);
    const price = game.rules.price?.(part.state, ...playArguments) ?? 1;
    if (price > part.organic + part.extra) refuse(402, 'There are no tokens left.');
    const fromOrganic = Math.min(price, part.organic);
    part.organic -= fromOrganic;
    part.extra -= price - fromOrganic;
    const result = game.rules.play(player, part.state, ...playArguments);
    return { ...amountsOf(part), ...result }; // the move may have brought tokens
  },
});
