import { type ArenaGame, explained, withTokens, served } from '../../../tests/arena-game.ts';
import { asks } from '../../../tests/random-play.ts';
import { featureLifecycle } from '../../shared/feature-lifecycle/module.ts';
import { ClawMachine } from './api.ts';
import clawScenes from './claw.scene.ts';
import { clawMachine } from './module.ts';
import { clawRules, clawStandIn } from './stand-in.ts';

const arcade = withTokens('SkuMachine', clawRules, ({ level }) => level > 0);

export default {
  'claw machine': {
    ...arcade,
    modules: [featureLifecycle, clawMachine],
    standIns: [...served, clawStandIn],
    scenes: clawScenes,
    opens: explained('claw-machine', asks(ClawMachine.openArena, {})),
    moves: /#btn_play$/,
    stays: /SkuMachine\/Arena/,
    almostWon: { given: arcade.lastToken({}) }, // each grab wins something
  },
} satisfies Record<string, ArenaGame>;
