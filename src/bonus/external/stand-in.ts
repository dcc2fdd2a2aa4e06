/*
 * Plays the server's part of the lighthouse game. Counted spins lead to a new game, which is held
 * for the player and announced to them; its single choice draws a place and grants the items there
 * at once. The client is told all prizes and the place won.
 */
import { SkuId } from '../../runtime/server/kinds.ts';
import { economy } from '../../stand-in/economy.ts';
import { hears, Spun } from '../../stand-in/events.ts';
import { isOn } from '../../stand-in/flags.ts';
import { grant, type Item, item } from '../../stand-in/inventory.ts';
import { tell } from '../../stand-in/people.ts';
import { keeps, type Player } from '../../stand-in/player.ts';
import { holdBonusGame, playsBonusGame } from '../games.stand-in.ts';
import { externalGameName, GameCreated } from './server.ts';

const spinsBetweenGames = 120;
const coins = (part: number) => item(SkuId.COINS, Math.round(economy.timedBonus.coins(1) * part));
/** In the order in which they lie round the lighthouse. */
const prizes: readonly (readonly Item[])[] = [
  [coins(1)],
  [item(SkuId.GEMS, 5)],
  [coins(2)],
  [item(SkuId.PIPVAULT, { durationSec: 1800 })],
  [coins(0.5)],
  [item(SkuId.GEMS, 10)],
  [coins(5)],
  [coins(1), item(SkuId.GEMS, 3)],
];
/**
 * Weights by place, in step with `prizes`. They add up to 25, so place 6 with its five parts of
 * coins comes up once in 25 games.
 */
const chances = [5, 4, 3, 3, 5, 2, 1, 2];

interface Light {
  won: number;
}
playsBonusGame<Light>({
  types: [externalGameName],
  begin: () => ({ won: -1 }),
  choices: () => [0],
  play(game, _, random, owner) {
    const places = chances.flatMap((chance, place) => Array<number>(chance).fill(place));
    game.won = random.pick(places)!;
    if (owner) grant(owner.player, prizes[game.won]!);
  },
  // The items were granted in `play`, so this is an empty object: it ends the game and pays no
  // bets. Place 0 is a win too, hence the test for below zero.
  prize: ({ won }) => (won < 0 ? undefined : {}),
  tell: ({ won }) => ({ rewards: prizes.map((skuModels) => ({ skuModels })), won }),
});

/** Gives the player a game, and tells them at once. */
export function createGame(player: Player): void {
  const gameId = holdBonusGame(player, { type: externalGameName, bet: 0 });
  tell(player, GameCreated, { gameId });
}

const spinsOf = keeps('lighthouseSpins', () => ({ count: 0 }));
// The count rises only for real spins with the flag on, so a game comes at 120, 240 and so on.
hears(Spun, (player, { kind }) => {
  if (kind === 'spin' && isOn(player, 'externalMinigame') && ++spinsOf(player).count % spinsBetweenGames === 0) createGame(player);
});
