import { Recovery, recoverable } from '../../features/shared/recovery/api.ts';
import { feature } from '../../framework/feature.ts';
import { interrupt } from '../../framework/screen/interrupt.ts';
import { placeOf } from '../../framework/screen/place.ts';
import { showErrorPopup } from '../../framework/toolkit/popups.ts';
import { answer } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { latest } from '../../runtime/turns.ts';
import { recoveredPayments } from '../../store/api.ts';
import { HeroGames, playsForHeroes, trackPuzzleMiniGameActivation } from '../hero-games/api.ts';
import { PuzzleCardGame, type PuzzleCardGameArgs } from './api.ts';
import { playPuzzle } from './game.ts';
import { getGameTypeByHero, getHeroByGameType, type Puzzle, puzzles, recoveryType } from './puzzles.ts';
import { PuzzleServer } from './server.ts';
import { widgets } from './widget.ts';

const log = logger('StartPuzzleCardGameCommand', Category.FEATURE);

/** Whether the hero has this game, and it can begin now. */
async function isHeroGameEnabled(host: Host, heroId: number, gameType: string): Promise<boolean> {
  return getGameTypeByHero(heroId) === gameType && ((await host.ask(HeroGames.getInfo, { heroId }))?.activatable ?? false);
}

async function getIdsToRestore(host: Host, gameType: string): Promise<string[]> {
  const { games } = await host.ask(PuzzleServer.games);
  return games.flatMap((game) => (game.gameType === gameType ? game.gameId : []));
}

function puzzleCardGame(host: Host): void {
  const play = latest(host, (me, place: Host['place'], puzzle: Puzzle, gameId: string) => playPuzzle(me.at(place), puzzle, gameId));
  /** Whoever has left in the middle finds the same cards again, and is brought back only to a game that they haven't seen since. */
  const known = new Set<string>();

  async function start(asker: Host, { gameType, gameId }: PuzzleCardGameArgs): Promise<void> {
    if (!placeOf(asker)?.isAlive) return log.error('ViewContext is null or dead!');
    const puzzle = puzzles.find((one) => one.gameType === gameType);
    if (!puzzle) throw new Error(`There is no puzzle for "${gameType}". Known are: ${puzzles.map((one) => one.gameType).join(', ')}`);
    known.add(gameId);
    await play(asker.place, puzzle, gameId);
  }

  async function activateAndStart(me: Host, game: PuzzleCardGameArgs): Promise<void> {
    const { heroGameId: heroId = 0, gameType } = game;
    if (!(await isHeroGameEnabled(me, heroId, gameType))) return;
    const begun = await me.ask(HeroGames.activate, { heroId });
    if (!begun) return showErrorPopup(me);
    trackPuzzleMiniGameActivation(me, gameType, 'START');
    await start(me, { ...game, gameId: begun.gameId });
  }

  async function tryRestore(me: Host, game: PuzzleCardGameArgs): Promise<boolean> {
    const open = await getIdsToRestore(me, game.gameType);
    const gameId = open.includes(game.gameId) ? game.gameId : open[0];
    if (gameId === undefined) return false;
    await start(me, { ...game, gameId });
    return true;
  }

  answer(PuzzleCardGame, {
    start,
    activateAndStart: async (me, game) => game && activateAndStart(me, game),
    getIdsToRestore: (me, { gameType }) => getIdsToRestore(me, gameType),
    async activateWithRestore(me, game) {
      if (await tryRestore(me, game)) return;
      await activateAndStart(me, { ...game, heroGameId: game.heroGameId || (getHeroByGameType(game.gameType) ?? 0) });
    },
    tryRestore,
  })(host);

  host.on(Recovery.publishRecoverableTypes, async ({ recoverableTypes }) => {
    for (const type of recoverableTypes) {
      const gameId = recoverable([type], recoveryType);
      if (gameId === undefined || known.has(gameId)) continue;
      known.add(gameId);
      const restoring = interrupt(host, { rank: 'recovery' }, async (me) => {
        const { games } = await me.ask(PuzzleServer.games);
        const game = games.find((one) => (gameId ? one.gameId === gameId : !known.has(one.gameId)));
        if (game) await start(me, game);
      });
      await host.attempt(restoring); // one that can't be played keeps nobody from the others
    }
  });
  host.publish(Recovery.requestRecoveryFeaturesUpdate);

  // Picks that were paid have come, maybe after their game was left.
  host.on(host.get(recoveredPayments).replayed, ({ extra }) => {
    const puzzle = puzzles.find(({ extraPicks }) => extraPicks === extra.pageType);
    if (!puzzle) return;
    host.start(() => interrupt(host, { rank: 'recovery', in: ['LOBBY', 'GAME'] }, (me) => tryRestore(me, { ...puzzle, gameId: '' })));
  });
}

export default feature({
  always: [playsForHeroes(puzzles.map(({ heroId, gameType }) => ({ heroId, gameType }))), puzzleCardGame],
  game: [widgets],
});
