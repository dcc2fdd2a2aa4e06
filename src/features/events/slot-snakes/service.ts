import { clock } from '../../../runtime/clock.ts';
import { withQuestionMark } from './model.ts';
import type { MachineBoardState, QuestionMark, SlotSnakePinUpdatedData } from './server.ts';

/**
 * What the player sees of a machine's board, and what the server has told since. The two differ while the pawn still runs.
 */
export class SlotSnakeService {
  /** Of the next board, once this one is finished. */
  newBoardModel: MachineBoardState | undefined;
  pinUpdatedData: SlotSnakePinUpdatedData | undefined;
  upgradedQMark: QuestionMark | undefined;
  #stored: MachineBoardState;
  #shown: MachineBoardState;

  constructor(board: MachineBoardState) {
    this.#stored = this.#shown = board;
  }

  get boardModel(): MachineBoardState {
    return this.#shown;
  }
  /** As the server last told it. */
  get stored(): MachineBoardState {
    return this.#stored;
  }

  setInitBoardData(board: MachineBoardState): void {
    this.#stored = this.#shown = board;
    this.newBoardModel = this.pinUpdatedData = this.upgradedQMark = undefined;
  }

  /** False for a move that doesn't begin where the pin stands: it comes late or twice, or one before it has got lost. */
  hearMove(move: SlotSnakePinUpdatedData, rolledAt?: number, newBoard?: MachineBoardState): boolean {
    const isLate = rolledAt !== undefined && rolledAt <= this.#stored.dicesRollingTimestamp;
    if (isLate || move.previousPinPosition !== this.#stored.pinPosition) return false;
    const dicesRollingTimestamp = rolledAt ?? clock.now();
    const { newPinPosition: pinPosition, questionMarks } = move;
    this.pinUpdatedData = move;
    this.#stored = newBoard ?? { ...this.#stored, pinPosition, questionMarks, dicesRollingTimestamp };
    this.newBoardModel = newBoard;
    return true;
  }

  /** The pawn sets out: from now on it counts as there. */
  updatePinOnRunFlow(): number {
    const { newPinPosition: pinPosition, questionMarks } = this.pinUpdatedData!;
    this.#shown = { ...this.#shown, pinPosition, questionMarks };
    this.pinUpdatedData = undefined;
    return pinPosition;
  }
  updateModelByStoredData(): void {
    this.#shown = this.#stored;
    this.pinUpdatedData = undefined;
  }
  updateModelByQMarkOtherUser(questionMark: QuestionMark): void {
    const raise = (board: MachineBoardState) => ({ ...board, questionMarks: withQuestionMark(board.questionMarks, questionMark) });
    [this.#stored, this.#shown] = [raise(this.#stored), raise(this.#shown)];
  }
  updateModelByUpgradedQmark(): void {
    if (this.upgradedQMark) this.updateModelByQMarkOtherUser(this.upgradedQMark);
    this.upgradedQMark = undefined;
  }
  updateCurrentModelByNew(): void {
    if (this.newBoardModel) this.#stored = this.#shown = this.newBoardModel;
    this.newBoardModel = undefined;
  }
  setFreeSpins(freeSpinsStarted: boolean): void {
    this.#stored = { ...this.#stored, freeSpinsStarted };
    this.#shown = { ...this.#shown, freeSpinsStarted };
  }
}
