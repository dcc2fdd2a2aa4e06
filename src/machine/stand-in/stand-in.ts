import { Random } from '../../runtime/random.ts';
import { segments } from '../../runtime/server/flags.ts';
import { raise, Spun } from '../../stand-in/events.ts';
import { mayPlay } from '../../stand-in/machines.ts';
import { operators } from '../../stand-in/operators.ts';
import { keeps, type Player } from '../../stand-in/player.ts';
import type { Bet } from '../../store/bets/server.ts';
import { askedBet, betsFor, betToBeginWith, rememberBet } from '../../store/bets/stand-in.ts';
import { gameRoute, type Sent } from '../answer.ts';
import type { Ask } from '../request.ts';
import { boughtAt, sitDownAt } from './feature-sales.ts';
import { type Rulebook, type Wanted, atBet, dealOf, lucky } from './rulebook.ts';
import { type MachineState, ServerSpin, newMachineState, nextRoute, play, totalBetOf } from './server-spin.ts';
import { answerOf, openingOf } from './wire.ts';

/**
 * Answers one request within a transaction on the player's record. An outcome that is asked for comes; the others follow
 * from chance.
 */
export type PlayMachine = (player: Player, ask: Omit<Ask, 'guid'>, outcome?: Wanted) => Sent;

operators({ on: [segments.PLAY_ON_LOW_BET, 'bigNumbersShortenings', 'bigNumbersTestBetToBalanceRatio'] });

const chance = new Random();

/** For players who have reached this level. */
export const playingFrom = (level: number, rulebook: Rulebook, machine: number): PlayMachine => {
  const playIt = playing(rulebook, chance, machine);
  return (player, ask, outcome) => {
    if (!mayPlay(player, { id: machine, level })) throw new Error(`Machine ${machine} opens at level ${level}, not at ${player.level}.`);
    return playIt(player, ask, outcome);
  };
};

export const playing = (rulebook: Rulebook, random: Random, id = rulebook.machine.id): PlayMachine => {
  const stateOf = keeps(`machine ${id}`, (player) => {
    const { baseBet, totalBet } = betToBeginWith(player, id);
    return newMachineState(baseBet, totalBet / baseBet);
  });
  const told = (spin: ServerSpin) => {
    const { state } = spin;
    const { kept } = state;
    const awake = atBet(rulebook, totalBetOf(state)).rules;
    for (const rules of rulebook.rules) {
      state.kept = awake.includes(rules) ? kept : { ...kept }; // a feature that rests begins nothing at this bet
      rules.tell?.(spin);
    }
    state.kept = kept;
    delete state.wentOn;
    state.lastRoute = spin.route;
    return (state.lastAnswer = answerOf(spin));
  };
  /** For a player who has never spun here: reels that show no win, on which no rule is played. */
  const firstSight = (player: Player, state: MachineState) =>
    told(new ServerSpin(rulebook, player, state, random, { route: 'startGame' }, dealOf(rulebook, 'nothing'), id));

  const playAt = (state: MachineState, { baseBet, totalBet }: Bet) => void ([state.bet, state.anteFactor] = [baseBet, totalBet / baseBet]);
  const takeBet = (player: Player, state: MachineState, ask: Omit<Ask, 'guid'>) => {
    const chosen = askedBet(player, id, ask);
    const offered = () => betsFor(player, id).map(({ totalBet }) => totalBet);
    if (!chosen) throw new Error(`Machine ${id} offers no bet of ${ask.bet}, only ${offered().join(', ')}.`);
    playAt(state, chosen);
    rememberBet(player, id, chosen);
  };

  return (player, ask, outcome) => {
    const { route } = ask;
    const state = stateOf(player);
    const bought = boughtAt(player, id);
    if (route === 'startGame') {
      sitDownAt(player, rulebook.machine, id);
      if (bought && nextRoute(state) === 'spin') {
        const paidFor = askedBet(player, id, bought);
        if (paidFor) playAt(state, paidFor);
        [state.bonus, state.wentOn] = [bought.route, true];
      }
      // In the middle of a round, the last answer knows only its last pick.
      const isInRound = state.bonus !== undefined && state.bonus === state.lastRoute;
      const noReelTurns = { route: gameRoute('external') };
      if (state.wentOn || isInRound) told(new ServerSpin(rulebook, player, state, new Random(1), noReelTurns, undefined, id));
      return openingOf(rulebook, state.lastAnswer ?? firstSight(player, state), player);
    }

    const next = nextRoute(state, rulebook.machine);
    if (next === 'spin' && (route === 'spin' || route === bought?.route)) takeBet(player, state, ask);
    else if (route !== next && !(next === 'spin' && rulebook.atRest.includes(route)))
      throw new Error(`Machine ${id} waits for "${next}", not for "${route}".`);
    const awake = atBet(rulebook, totalBetOf(state));
    const lucks = route === 'spin' ? lucky(awake, random) : undefined;
    const deal = rulebook.routes[route] ?? (outcome === undefined ? lucks : dealOf(rulebook, outcome));
    const spin = play(new ServerSpin(awake, player, state, random, ask, deal, id));
    if (spin.kind !== 'bonus') state.shown = { fields: spin.fields, playing: spin.playing };
    raise(player, Spun, {
      machine: id,
      kind: spin.kind,
      bet: totalBetOf(state),
      win: spin.won,
      icons: spin.playing.flatMap((field) => spin.fields[field]!.flat()),
    });
    return told(spin);
  };
};
