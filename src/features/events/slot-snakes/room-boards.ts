import { type Host, perSession } from '../../../runtime/host.ts';
import { Observable } from '../../../runtime/observable.ts';
import { SocialLift } from '../../social/room/api.ts';

/** Boards of which the rooms have told, by machine and as they came: they may do so before the player opens the machine. */
export const roomBoards = perSession(() => new Observable<ReadonlyMap<number, unknown>>(new Map()));

export const followRooms = (session: Host): void =>
  void session.on(SocialLift.boardState, (board) => {
    const known = session.get(roomBoards);
    known.value = new Map([...known.value, [board.machineId, board]]);
  });
