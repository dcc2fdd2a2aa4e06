import { endsIn, flag, int, list, maybe, must, num, type Of, or, text } from '../../../runtime/record.ts';
import { get, message, post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';

const Tile = {
  /** Counts from 0 along the ring. */
  id: int,
  amount: num,
  additionalRewards: list(Sku),
};
export type RollerWinsTile = Readonly<Of<typeof Tile>>;

const PlayGameInfo = {
  firstDiceResult: must(int),
  secondDiceResult: must(int),
  leftMultiplier: num,
  centralMultiplier: num,
  rightMultiplier: num,
  /** The one of the three that the dice have won. */
  multiplier: num,
};
export type PlayGameInfo = Readonly<Of<typeof PlayGameInfo>>;

const PlayResult = {
  playGameInfo: PlayGameInfo,
  /** On so many tiles the marker stands one after the other, the won one included. */
  diceResultsAmount: int,
  wonTileId: int,
  /** With what is announced on each, the multiplier included. */
  tiles: list(Tile),
  rewards: list(Sku),
};
export type RollerWinsPlayResult = Readonly<Of<typeof PlayResult>>;

const Challenge = {
  id: must(text),
  endsAt: endsIn,
  /** Those that spins have laid out so far. */
  tiles: list(Tile),
  tilesCount: int,
  /** Of the way to the next one, from 0 to 1. */
  nextTileProgress: num,
  maxRewardTileId: or(int, -1),
  maxWin: { maxMultiplier: num, maxWinAmount: num },
  isFilled: flag,
  isPurchased: flag,
  /** The dice have been thrown, and what they brought waits for the player. */
  result: maybe(PlayResult),
};
export type RollerWinsChallenge = Readonly<Of<typeof Challenge>>;

export const RollerWinsServer = server('stage_data:roller_wins_service_path', {
  getChallenge: get('roller-wins/challenge', {}, { challenge: maybe(Challenge) }),
  // Each challenge is played and paid once; asked again, the server says the same.
  play: post('roller-wins/play', { challengeId: must(text) }, PlayResult, { isRepeatable: true }),
  collect: post('roller-wins/collect', { challengeId: must(text) }, { rewards: list(Sku) }, { isRepeatable: true }),
});

/** A spin has brought the player further, or a payment has come. */
export const RollerWinsChanged = message('rollerWins.challenge', Challenge, 'UNHEARD');
