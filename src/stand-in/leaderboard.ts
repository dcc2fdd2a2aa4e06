import { clock } from '../runtime/clock.ts';
import { personWith, playerWith, shared } from './people.ts';
import { keeps, type Person, type Player } from './player.ts';
import { earnedSoFar, residentsFor, seeded } from './residents.ts';
import { type Season, seasonAt, type Timing } from './time.ts';

export interface Standing extends Person {
  readonly score: number;
  /** From 1. */
  readonly rank: number;
}

interface Rules extends Timing {
  /** How many residents take part. */
  readonly residents: number;
  /** About what the best of them has at the end of a season. */
  readonly topScore: number;
}

/** So many seasons are remembered, for those who come back late for their prize. */
const seasonsKept = 26;

function forgetOldSeasons(bySeason: Record<number, unknown>): void {
  for (const id of Object.keys(bySeason).slice(0, -seasonsKept)) delete bySeason[Number(id)];
}

/**
 * A contest of all players and some residents, anew in each season:
 * `const league = leaderboard('league', { days: 7, residents: 30, topScore: 5000 })`, `league.add(player, 10)`, `league.standings()`.
 */
export function leaderboard(name: string, rules: Rules) {
  // Each player keeps their own score, so that a spin does not rewrite everybody's.
  const scoresOf = keeps(`${name} scores`, (): Record<number, number> => ({}));
  const entrants = shared(`${name} entrants`, (): Record<number, number[]> => ({}));
  const season = () => seasonAt(rules);

  const residentScore = (place: number, season: Season): number =>
    earnedSoFar(rules.topScore * (1 - place / rules.residents) ** 2, season, seeded(name, season.id, place));

  return {
    season,
    scoreOf: (player: Player, { id } = season()): number => scoresOf(player)[id] ?? 0,

    /** Enters the player, also with 0 points. Between two seasons nothing counts. */
    add(player: Player, points: number): void {
      const [scores, { id, endsAt }] = [scoresOf(player), season()];
      if (clock.now() >= endsAt) return;
      if (scores[id] === undefined) {
        scores[id] = 0;
        (entrants()[id] ??= []).push(player.id);
        [scores, entrants()].forEach(forgetOldSeasons);
      }
      scores[id] += points;
    },

    /** The best first; of two with the same score, who entered first. */
    standings(of = season()): Standing[] {
      const made = residentsFor(rules.residents, name, of.id).map((one, place) => ({ ...one, score: residentScore(place, of) }));
      const real = (entrants()[of.id] ?? []).map((id) => ({ ...personWith(id)!, score: scoresOf(playerWith(id)!)[of.id] ?? 0 }));
      return [...made, ...real].sort((a, b) => b.score - a.score).map((one, i) => ({ ...one, rank: i + 1 }));
    },
  };
}
