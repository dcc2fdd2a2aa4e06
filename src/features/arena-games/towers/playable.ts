import { range } from '../../../runtime/numbers.ts';
import { type ArenaGame, explained, withTokens, served } from '../../../tests/arena-game.ts';
import { asks } from '../../../tests/random-play.ts';
import { featureLifecycle } from '../../shared/feature-lifecycle/module.ts';
import { Towers } from './api.ts';
import { towersModule } from './module.ts';
import { towersRules, towersStandIn } from './stand-in.ts';
import towersScenes from './towers.scene.ts';

const meadow = withTokens('Towers', towersRules, ({ number }) => number > 1);

export default {
  towers: {
    ...meadow,
    modules: [featureLifecycle, towersModule],
    standIns: [...served, towersStandIn],
    scenes: towersScenes,
    opens: explained('towers', asks(Towers.open, undefined)),
    moves: /#towerBtn$/,
    stays: /Towers\/Arena/,
    almostWon: {
      given: meadow.lastToken({ towers: range(12).map((i) => ({ state: i === 0 ? 'FREE' : 'CAPTURED', floors: i === 0 ? 0 : 1 })) }),
    },
  },
} satisfies Record<string, ArenaGame>;
