/** The server's side of the games that belong to heroes. Each game says in its own stand-in how it begins. */

import { clock } from '../../runtime/clock.ts';
import { keeps, type Player } from '../../stand-in/player.ts';
import { refuse } from '../../stand-in/refusal.ts';
import { standIn } from '../../stand-in/stand-in.ts';
import { HeroGameServer } from './server.ts';

interface HeroGameRules {
  readonly heroId: number;
  readonly gameType: string;
  readonly playMode?: string;
  /** Between two games. */
  readonly coolDownMs: number;
  /** Whether the player has the hero. */
  readonly isAvailable: (player: Player) => boolean;
  /** Makes the game, and gives its id: `holdBonusGame(player, …)`. */
  readonly begin: (player: Player) => string;
}
const games = new Map<number, HeroGameRules>();
export const playsHeroGame = (rules: HeroGameRules): void => void games.set(rules.heroId, rules);

/** When each hero can play again. */
const restedAt = keeps('heroGames', (): Record<number, number> => ({}));
const restLeft = (player: Player, heroId: number) => Math.max(0, (restedAt(player)[heroId] ?? 0) - clock.now());

export function heroGameOf(player: Player, heroId: number): { readonly activatable: boolean; readonly left: number } {
  const left = restLeft(player, heroId);
  return { activatable: left === 0 && (games.get(heroId)?.isAvailable(player) ?? false), left };
}

export function beginHeroGame(player: Player, heroId: number): string {
  const game = games.get(heroId);
  if (!game?.isAvailable(player)) return refuse(404, `Hero ${heroId} has no game for this player.`);
  if (restLeft(player, heroId) > 0) refuse(409, `The game of hero ${heroId} cools down.`);
  restedAt(player)[heroId] = clock.now() + game.coolDownMs;
  return game.begin(player);
}

export const heroGamesStandIn = standIn(HeroGameServer, {
  infos: (player) => ({
    games: [...games.values()].map(({ heroId, gameType, playMode = '', isAvailable }) => {
      const left = restLeft(player, heroId);
      return { heroId, gameType, playMode, activatable: isAvailable(player) && left === 0, inCooldown: left > 0, activationTime: left };
    }),
  }),
  activate: (player, { heroId }) => ({ gameId: beginHeroGame(player, heroId) }),
});
