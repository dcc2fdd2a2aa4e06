/** The server's side: which mini games a player holds, and what the choice in one brings. */

import { Random } from '../../runtime/random.ts';
import { declareOnce } from '../../stand-in/declare-once.ts';
import { keeps, type Player } from '../../stand-in/player.ts';
import { refuse } from '../../stand-in/refusal.ts';
import { standIn } from '../../stand-in/stand-in.ts';
import { heldBonusGames } from '../games.stand-in.ts';
import { type GamePreview, MiniGameServer, type Wedge } from './server.ts';

export interface HeldMiniGame {
  readonly guid: string;
  readonly type: string;
  /** For which it was won, or 0. */
  readonly machine: number;
  readonly wedges: readonly Wedge[];
  /** Only the choice tells what a wedge brings. */
  readonly hidesRewards?: boolean;
  /** A type may have fields of its own. */
  readonly info?: Partial<GamePreview['info']> & Readonly<Record<string, unknown>>;
}

type Pay = (player: Player, game: HeldMiniGame, wedge: Wedge) => void;
const payments = new Map<string, Pay>();
/** In a `stand-in.ts`: what the chosen wedge of such a game brings. */
export function paysMiniGame(type: string, pay: Pay): void {
  declareOnce('mini game', type);
  payments.set(type, pay);
}

interface Played {
  readonly guid: string;
  readonly wedge: Wedge;
}
const gamesOf = keeps('miniGames', () => ({ count: 0, held: [] as HeldMiniGame[], played: undefined as Played | undefined }));
export const heldMiniGames = (player: Player, type = ''): readonly HeldMiniGame[] =>
  gamesOf(player).held.filter((game) => !type || game.type === type);

/** The player has won one, which waits until they play it. */
export function holdMiniGame(player: Player, game: Omit<HeldMiniGame, 'guid'>): string {
  const games = gamesOf(player);
  const guid = `mini-${player.id}-${++games.count}`;
  games.held.push({ ...game, guid });
  return guid;
}
export const dropMiniGame = (player: Player, guid: string): void => {
  const games = gamesOf(player);
  games.held = games.held.filter((game) => game.guid !== guid);
};

const find = (player: Player, guid: string) =>
  gamesOf(player).held.find((game) => game.guid === guid) ?? refuse(404, `No mini game ${guid} is held.`);

/** The game is gone before it pays, so whatever is chosen counts once. Whoever has missed the answer is told again. */
function choose(player: Player, guid: string, choice: (wedges: readonly Wedge[]) => Wedge | undefined) {
  const games = gamesOf(player);
  if (games.played?.guid === guid) return { wedge: games.played.wedge };
  const game = find(player, guid);
  const wedge = choice(game.wedges);
  if (!wedge) return refuse(409, 'There is no such choice.');
  dropMiniGame(player, guid);
  payments.get(game.type)?.(player, game, wedge);
  games.played = { guid, wedge };
  return { wedge };
}

export const miniGamesStandIn = standIn(MiniGameServer, {
  getMiniGameInfos(player, { type }) {
    const own = heldMiniGames(player, type).map(({ guid, type, machine }) => ({ gameId: guid, type, info: { featureId: machine } }));
    const games = [...own, ...heldBonusGames(player, type).map(({ gameId, type }) => ({ gameId, type, info: {} }))];
    return games.length > 0 ? { games } : {};
  },
  getGamePreview(player, { guid }) {
    const { wedges, hidesRewards, info } = find(player, guid);
    return {
      wedges: hidesRewards
        ? wedges.map(({ wedgeId }) => ({ wedgeId, info: { winAll: false, clientInfo: undefined }, rewards: [] }))
        : wedges,
      info: { targetType: '', initialWin: 0, ...info },
    };
  },
  playManualGame: (player, { guid, selection }) => choose(player, guid, (wedges) => wedges.find(({ wedgeId }) => wedgeId === selection)),
  playRandomGame: (player, { guid }) => choose(player, guid, (wedges) => new Random().pick(wedges)),
});
