import { recovery } from '../../features/shared/recovery/module.ts';
import { recoveryStandIn } from '../../features/shared/recovery/stand-in.ts';
import { paymentPageStandIn } from '../../store/pages/stand-in.ts';
import { type MiniGame, asksOnce } from '../../tests/mini-game.ts';
import { heroGames } from '../hero-games/module.ts';
import { beginHeroGame, heroGamesStandIn } from '../hero-games/stand-in.ts';
import { PuzzleCardGame } from './api.ts';
import { puzzleCardGame } from './module.ts';
import puzzleScenes from './puzzles.scene.ts';
import { puzzles } from './puzzles.ts';
import { puzzleCardsStandIn, puzzlesOf } from './stand-in.ts';

const puzzle = ({ heroId, gameType }: (typeof puzzles)[number]): MiniGame => ({
  modules: [recovery, heroGames, puzzleCardGame],
  standIns: [recoveryStandIn, puzzleCardsStandIn, heroGamesStandIn, paymentPageStandIn],
  scenes: puzzleScenes,
  won: (player) => beginHeroGame(player, heroId),
  opens: asksOnce(PuzzleCardGame.tryRestore, { gameType, gameId: '' }),
  isOver: (player) => puzzlesOf(player).held.length === 0,
  prizes: (player) => puzzlesOf(player).held.map((game) => game.opened.map(({ itemId }) => game.prizes[itemId]!)),
});

export default Object.fromEntries(puzzles.map((one) => [`puzzle ${one.skinType}`, puzzle(one)])) satisfies Record<string, MiniGame>;
