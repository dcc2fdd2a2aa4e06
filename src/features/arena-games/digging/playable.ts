import { range } from '../../../runtime/numbers.ts';
import { type ArenaGame, explained, withTokens, served } from '../../../tests/arena-game.ts';
import { asks } from '../../../tests/random-play.ts';
import { featureLifecycle } from '../../shared/feature-lifecycle/module.ts';
import { DiggingDog } from './api.ts';
import gardenScenes from './arena.scene.ts';
import { diggingDog } from './module.ts';
import { diggingRules, diggingStandIn } from './stand-in.ts';

const garden = withTokens('DiggingDog', diggingRules, ({ board }) => board > 0);

export default {
  digging: {
    ...garden,
    modules: [featureLifecycle, diggingDog],
    standIns: [...served, diggingStandIn],
    scenes: gardenScenes,
    opens: explained('digging-dog', asks(DiggingDog.openArena, undefined)),
    moves: /#cell_\d+$/,
    stays: /sceneDiggingDogArena@/,
    almostWon: { given: garden.lastToken({ cells: range(20).map((i) => (i === 0 ? 10 : 1)), opened: [] }), move: /#cell_0$/ },
  },
} satisfies Record<string, ArenaGame>;
