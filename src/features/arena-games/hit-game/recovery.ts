import { BonusGameServer } from '../../../bonus/api.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { playHitGame } from './game.ts';
import { hitGameType } from './server.ts';

async function playPending(session: Host): Promise<void> {
  const { games } = await session.ask(BonusGameServer.infos, { type: hitGameType });
  for (const { gameId } of games) await session.attempt(playHitGame(session, gameId));
}

/** Plays what the player holds. A game that is won meanwhile comes after the others: there is one run at a time. */
export const recoverHitGames = perSession((session) => {
  let isWanted = false;
  let isRunning = false;
  async function run(): Promise<void> {
    isRunning = true;
    while (isWanted) {
      isWanted = false;
      await session.attempt(playPending(session));
    }
    isRunning = false;
  }
  return (): void => {
    isWanted = true;
    if (!isRunning) session.start(run);
  };
});
