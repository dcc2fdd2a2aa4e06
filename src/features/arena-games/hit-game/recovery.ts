import { BonusGameServer } from '../../../bonus/api.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { insist, insistOn } from '../../../runtime/insist.ts';
import { inTurn } from '../../../runtime/turns.ts';
import { playHitGame } from './game.ts';
import { hitGameType } from './server.ts';

async function playPending(session: Host): Promise<void> {
  const { games } = await session.ask(BonusGameServer.infos, { type: hitGameType });
  for (const { gameId } of games) await insistOn(session, playHitGame(session, gameId));
}

/** Plays what the player holds. A game that is won meanwhile comes after the others: there is one run at a time. */
export const recoverHitGames = perSession((session) => {
  const play = inTurn(session, playPending);
  return (): void => void insist(session, () => play());
});
