import { expect, test } from 'vitest';
import { Random } from '../../runtime/random.ts';
import { bossRules } from './boss/rules.stand-in.ts';
import { gridRules } from './grid/rules.stand-in.ts';
import { moleRules } from './mole/rules.stand-in.ts';
import type { TeamGameRules, TeamGameState, TeamPlayer } from './rules.stand-in.ts';

const games: Readonly<Record<string, TeamGameRules<any>>> = { boss: bossRules, mole: moleRules, grid: gridRules };

const team = (): TeamPlayer[] =>
  ['ann', 'bo', 'cleo', 'dario', 'edith'].map((userId, slotId) => ({
    userId,
    userName: userId,
    characterType: 1,
    slotId,
    isReal: slotId < 2,
  }));

test.each(Object.keys(games))(
  '%s ends by itself, also when real players choose nothing or have left, and everybody has their part',
  (type) => {
    const rules = games[type]!;
    const [players, chance] = [team(), new Random(3)];
    let won = 0;
    for (let game = 0; game < 40; game++) {
      const data: TeamGameState = rules.begin(`game ${game}`, players, chance);
      for (let step = 0; step < 80 && !data.gameOver; step++) {
        if (step === 5) players[1]!.hasLeft = true;
        data.roundId++;
        rules.next(data, players, {}, chance);
        expect(rules.waits(data)).toBeGreaterThan(0);
      }
      expect(data.gameOver).toBe(true);
      for (const { userId } of players) expect(rules.winOf(data, userId)).toBeGreaterThanOrEqual(0);
      won += rules.winOf(data, 'bo');
    }
    expect(won).toBeGreaterThan(0);
  },
);
