import { event, request, topic } from '../../runtime/bus.ts';
import type { ClientInfo, LevelsInfo } from './server.ts';

export { GLIM_SHOW_CASTLE_HERO_ID } from './settings.ts';

export interface StartElevator {
  readonly heroId: number;
  readonly gameType: string;
  readonly activationSource: 'PANEL_WIDGET' | 'REWARD' | 'RECOVERY';
}
export interface ElevatorPreview {
  readonly levelsInfo: LevelsInfo;
  readonly clientInfo: ClientInfo;
}

/** A lift in a tower: a door on each floor, up to the top or until the player has enough. */
export const Elevator = topic('GB.Elevator', {
  /** Goes on with the open ride, or begins one if the hero has rested. False when there is none, or the player comes back later. */
  start: request<StartElevator, boolean>('StartElevatorGame', false),
  /** A ride was given as a reward, and waits. */
  won: event('ElevatorGameWon'),
  /** What a new ride would be, if that is known. */
  preview: request<{ readonly gameType: string }, ElevatorPreview | undefined>('GetElevatorGamePreview'),
});
