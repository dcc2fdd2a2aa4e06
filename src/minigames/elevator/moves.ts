import type { Host } from '../../runtime/host.ts';
import { ElevatorServer, type GameState, type MoveAnswer } from './server.ts';

export interface Moved extends MoveAnswer {
  readonly state: GameState;
}

/** Some servers answer a move only with the floor that it has opened: they are asked how the ride stands now. */
async function withState<A extends MoveAnswer>(host: Host, gameId: string, answer: A): Promise<A & Moved> {
  return { ...answer, state: answer.state ?? (await host.ask(ElevatorServer.state, { gameId })) };
}

export const openDoor = async (host: Host, gameId: string, itemId: number) =>
  withState(host, gameId, await host.ask(ElevatorServer.play, { gameId, itemId }));

/** The player has decided about one more pick: what they give for it. */
export const confirmExtraPick = async (host: Host, gameId: string, paidBy: 'NOTHING' | 'GEMS' | 'AD') =>
  withState(host, gameId, await host.ask(ElevatorServer.confirmExtraPick, { gameId, paidBy }));
