import { type ArenaGame, explained, withTokens, served } from '../../../tests/arena-game.ts';
import { asks } from '../../../tests/random-play.ts';
import { featureLifecycle } from '../../shared/feature-lifecycle/module.ts';
import { Tumblefold } from './api.ts';
import pondScenes from './arena.scene.ts';
import { battleship } from './module.ts';
import { battleshipRules, battleshipStandIn } from './stand-in.ts';

const pond = withTokens('Tumblefold', battleshipRules, ({ board }) => board > 0);

export default {
  battleship: {
    ...pond,
    modules: [featureLifecycle, battleship],
    standIns: [...served, battleshipStandIn],
    scenes: pondScenes,
    opens: explained('tumblefold', asks(Tumblefold.openArena, undefined), 'Local'),
    moves: /#cell_\d+$/,
    stays: /sceneTumblefoldArena@/,
    almostWon: { given: pond.lastToken({ ships: [[0, 1], [12]], shot: [0, 12], multiplier: 20, charm: 21 }), move: /#cell_1$/ },
  },
} satisfies Record<string, ArenaGame>;
