import { flag, int, list, maybe, must, type Of, or, text } from '../../runtime/record.ts';
import { type CallOptions, get, post, server } from '../../runtime/server.ts';

/** In place of a card: none lies there. */
export const NULL_CARD_ID = -1;

const Card = { cardId: or(int, NULL_CARD_ID) };
export type CardRecord = Of<typeof Card>;

const CompletableSet = {
  /** What it brings. */
  bundleId: text,
  /** Which set it is. */
  completionId: text,
  completed: flag,
  cards: list({ ...Card, cardPosition: int }),
};
const GameState = {
  /** Cards that are left. */
  deckSize: int,
  jokerDeckSize: int,
  /** The one that the player can take or throw away. */
  liveCard: maybe(Card),
  completableSet: maybe(CompletableSet),
  gameOver: flag,
};
export type GameState = Of<typeof GameState>;

const Collection = { completion: list({ setId: must(text), count: int }), completedCount: int };
export type Collection = Of<typeof Collection>;

const ChallengeConfig = {
  /** Names the pictures of a season, and the cards that it has. */
  assetPrefix: text,
  cardIds: list(int),
  /** From the lowest one up, with what each brings. */
  sets: list({ setId: must(text), bundleId: must(text) }),
};
export type ChallengeConfig = Of<typeof ChallengeConfig>;

/** A card that is thrown twice is gone, so nothing is sent again by itself. */
const once: CallOptions = { isRepeatable: false, isInQuery: true, isForm: true, ids: 'underscore' };

export const GoForItServer = server('stage_data:go_4_it_service_path', {
  getChallengeConfig: get('config', {}, ChallengeConfig, once),
  getAssetsConfig: get('assets', {}, ChallengeConfig, once),
  getGameState: get('state', {}, GameState, once),
  /** Throws the live card away, and the next one comes. Whoever has a complete set may be paid for it and get other cards. */
  throwCard: post('throw/', {}, GameState, once),
  /** Puts the live card into the hand. When there are no more, a joker takes its place. */
  replaceCard: post('replace/{position}', { position: must(int) }, GameState, once),
  getCardCollection: get('cardCollection', {}, Collection, once),
});
