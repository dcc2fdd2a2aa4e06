/** Boards over which the player moves by dice that spins have brought: what they are made of, and how to ask for them. */
export * from './model.ts';
export {
  type BoardBooster,
  type BoardGameFullInfo,
  BoardGameServer,
  type BoardPlayResult,
  type BoardReward,
  type BoardTokensUpdate,
  BoardType,
} from './server.ts';
export { activateBooster, type BoardDice, type BoardShortInfo, boardTokensUpdated, getShortInfo, getUserProgress } from './service.ts';
export { boardItem, type Leg, legsOf, putConnector, placeOnBoard, standAt, walk } from './walk.ts';
