import { endsIn, flag, int, list, maybe, must, num, type Of, oneOf, text } from '../../../runtime/record.ts';
import { get, message, post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';

/** What the player can do besides smashing a stone. */
export const SmashAheadPickedItemId = { GRAB_AND_GO: 'GRAB_AND_GO', BOMB_GIVE_UP: 'BOMB_GIVE_UP' } as const;

const Item = {
  id: must(text),
  /** What was behind it; hidden until its row is smashed. */
  kind: oneOf('HIDDEN', 'REWARD', 'MULTIPLIER', 'VILLAIN'),
  rewards: list(Sku),
  multiplier: num,
  isPicked: flag,
};
export type SmashAheadItem = Readonly<Of<typeof Item>>;

const Game = {
  gameUid: must(text),
  premium: flag,
  /** From the lowest row up. In a safe one no ogre hides, and what was won before is the player's for good. */
  levels: list({ isSafe: flag, items: list(Item) }),
  activeLevel: int,
  /** Won so far. */
  rewards: list(Sku),
  finalRewards: list(Sku),
  finalItemId: text,
  canGrabAndGo: flag,
  /** The ogre has come: the player pays him off, or goes. */
  isEndGame: flag,
  /** The wall is down, and the treasure lies open. */
  isLastLevel: flag,
  /** The ogre is paid, and has gone. */
  hasPurchase: flag,
};
export type SmashAheadGame = Readonly<Of<typeof Game>>;

const PlayResponse = { pickedItemId: must(text), rewards: list(Sku), game: maybe(Game) };
export type SmashAheadPlayResponse = Readonly<Of<typeof PlayResponse>>;

const State = {
  endsAt: endsIn,
  /** What spins have found on the way to the next game. */
  collected: int,
  needed: int,
  /** Spins with a lower bet find nothing. */
  minBet: num,
  games: list({ gameUid: must(text), premium: flag }),
};
export type SmashAheadState = Readonly<Of<typeof State>>;

export const SmashAheadServer = server('stage_data:smash_ahead_service_path', {
  getState: get('smash-ahead/state', {}, { state: maybe(State) }),
  getGame: get('smash-ahead/games/{gameUid}', { gameUid: must(text) }, { game: maybe(Game) }),
  // One row takes one pick, and a game pays once: asked again, the server says the same.
  play: post('smash-ahead/games/{gameUid}/play', { gameUid: must(text), pickedItemId: must(text) }, PlayResponse, {
    isRepeatable: true,
    timeoutMs: 20_000,
  }),
});

export const SmashAheadChanged = message('smashAhead.state', State, 'UNHEARD');
