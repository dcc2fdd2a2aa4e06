import { endsIn, flag, int, list, must, type Of, text } from '../../runtime/record.ts';
import { get, post, server } from '../../runtime/server.ts';

const HeroGameInfo = {
  heroId: must(int),
  gameType: text,
  playMode: text,
  activatable: flag,
  inCooldown: flag,
  /** When a game that cools down can be played again. */
  activationTime: endsIn,
};
export type HeroGameInfo = Readonly<Of<typeof HeroGameInfo>>;

export const HeroGameServer = server('stage_data:hero_game_service_path', {
  infos: get('hero-games', {}, { games: list(HeroGameInfo) }),
  activate: post('hero-games/{heroId}/activate', { heroId: must(int) }, { gameId: must(text) }, { hasGuid: true }),
});
