import { type Field, flag, int, list, maybe, must, num, type Of, oneOf, or, reader, text } from '../../../runtime/record.ts';
import { get, message, server } from '../../../runtime/server.ts';

export interface CellConnector {
  readonly from: number;
  readonly to: number;
}
const readConnector = reader({ from: maybe(int), to: maybe(int) });
/** A snake or a ladder. Of a move that has met none, both are -1; of one to the first cell, its 0 may be left out. */
const Connector: Field<CellConnector> = (raw, at) => {
  const { from, to } = readConnector(raw, at);
  const untold = from === undefined && to === undefined ? -1 : 0;
  return { from: from ?? untold, to: to ?? untold };
};
const QuestionMark = { position: int, level: or(int, 1) };
export type QuestionMark = Readonly<Of<typeof QuestionMark>>;

export const Board = {
  machineId: int,
  boardId: int,
  pinPosition: int,
  width: or(int, 3),
  height: or(int, 8),
  /** When the dice last rolled, in ms of the server's clock. */
  dicesRollingTimestamp: num,
  freeSpinsStarted: flag,
  questionMarks: list(QuestionMark),
  cellConnectors: list(Connector),
};
export type MachineBoardState = Readonly<Of<typeof Board>>;

/** Coins that the server holds until the player has seen what they are for. */
const rewardKinds = ['COINS', 'BOARD', 'BOX', 'FREE_SPINS'] as const;
export const RewardInfo = { kind: oneOf(...rewardKinds), machineId: int };
/** Without a `bonusId` they are in the balance already. */
const Reward = { kind: oneOf(...rewardKinds), amount: num, bonusId: text };
export type BoardReward = Readonly<Of<typeof Reward>>;

/** The pin has moved. */
export const PinUpdated = {
  previousPinPosition: int,
  newPinPosition: int,
  connector: must(Connector),
  questionMarks: list(QuestionMark),
};
export type SlotSnakePinUpdatedData = Readonly<Of<typeof PinUpdated>>;

export const SlotSnakesServer = server('stage_data:slot_snakes_service_path', {
  /** Nothing for machines without a board. */
  board: get('machines/{machineId}/board', { machineId: must(int) }, { board: maybe(Board), rollEveryMs: or(num, 30_000) }),
});

/** A move, with what comes of it. Rooms tell the move alone. */
export const PinMove = {
  ...PinUpdated,
  /** Unless named, the machine that is open. */
  machineId: maybe(int),
  /** Unless named, the dice have rolled just now. */
  dicesRollingTimestamp: maybe(num),
  rewards: list(Reward),
  /** The board is finished, and this is the next one. */
  newBoard: maybe(Board),
  /** Free spins of the board that begin now. */
  freeSpins: maybe({ amount: int, totalBet: num }),
};
export type PinMove = Readonly<Of<typeof PinMove>>;
export const PinMoved = message('machine-board-pin-moved', PinMove, 'UNHEARD');

const inMachine = { machineId: int };
export const QuestionMarkUpgraded = message(
  'machine-board-question-mark',
  { ...inMachine, questionMark: must(QuestionMark), isOwn: flag, by: text },
  'UNHEARD',
);
/** Coins that have come together meanwhile. */
export const CoinsCalculated = message('machine-board-coins', { ...inMachine, reward: must(Reward) }, 'UNHEARD');
