import { vi } from 'vitest';
import { Random } from '../../../runtime/random.ts';
import { type ArenaGame, explained, withTokens, served } from '../../../tests/arena-game.ts';
import { asks } from '../../../tests/random-play.ts';
import { featureLifecycle } from '../../shared/feature-lifecycle/module.ts';
import { MapCraze } from './api.ts';
import desertScenes from './arena.scene.ts';
import { mapBoard } from './module.ts';
import { mapRules, mapStandIn } from './stand-in.ts';

const desert = withTokens('MapCraze', mapRules, ({ board }) => board > 0);

export default {
  'map board': {
    ...desert,
    modules: [featureLifecycle, mapBoard],
    standIns: [...served, mapStandIn],
    scenes: desertScenes,
    opens: explained('map-craze', asks(MapCraze.open, undefined)),
    moves: /#playBtn$/,
    stays: /sceneMapCrazeArena@/,
    almostWon: {
      given(player) {
        desert.lastToken({ path: [5], hidden: [] })(player);
        vi.spyOn(Random.prototype, 'weighted').mockImplementation(([first]) => first![0]); // the camel goes straight on
      },
    },
  },
} satisfies Record<string, ArenaGame>;
