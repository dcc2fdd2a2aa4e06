import { range } from '../../../runtime/numbers.ts';
import { type ArenaGame, explained, withTokens, served } from '../../../tests/arena-game.ts';
import { asks } from '../../../tests/random-play.ts';
import { featureLifecycle } from '../../shared/feature-lifecycle/module.ts';
import { Blast } from './api.ts';
import iceScenes from './arena.scene.ts';
import { blast } from './module.ts';
import { blastRules } from './stand-in.ts';

const glacier = withTokens('BlastSeasonal', blastRules, ({ board }) => board > 0);

export default {
  blast: {
    ...glacier,
    modules: [featureLifecycle, blast],
    standIns: served,
    scenes: iceScenes,
    opens: explained('blast', asks(Blast.openArena, undefined)),
    moves: /#cell_\d+$/,
    stays: /sceneBlastArena@/,
    almostWon: { given: glacier.lastToken({ cells: range(9).map(() => 'coins'), opened: range(8) }), move: /#cell_8$/ },
  },
} satisfies Record<string, ArenaGame>;
