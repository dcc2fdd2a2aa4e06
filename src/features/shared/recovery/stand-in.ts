import { keeps, type Player } from '../../../stand-in/player.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { RecoveryServer } from './server.ts';

/** A game that can be left in the middle stands here until it is over, as "PACHINKO:17". */
export const unfinishedOf = keeps('recovery', () => ({ recoverableTypes: [] as string[] }));

/** Who logs in again goes on with what they have begun: `setRecoverable(player, 'PACHINKO', 17, true)`. */
export function setRecoverable(player: Player, type: string, id: string | number, isOpen: boolean): void {
  const unfinished = unfinishedOf(player);
  const others = unfinished.recoverableTypes.filter((one) => one !== `${type}:${id}`);
  unfinished.recoverableTypes = isOpen ? [...others, `${type}:${id}`] : others;
}
/** For a game of which there is only one, when it is gone with its season. */
export function forgetRecoverable(player: Player, type: string): void {
  const unfinished = unfinishedOf(player);
  unfinished.recoverableTypes = unfinished.recoverableTypes.filter((one) => !one.startsWith(`${type}:`));
}

export const recoveryStandIn = standIn(RecoveryServer, { unfinished: unfinishedOf });
