import { usualBet } from '../../../stand-in/economy.ts';
import { names } from '../../chips/stand-in.ts';
import { teamGame } from '../rules.stand-in.ts';
import { prizePoolKey } from './prize-pool.ts';
import { bossRules } from './rules.stand-in.ts';

teamGame('GlimBoss', bossRules);
teamGame('GlimBoss2', bossRules);
names(prizePoolKey, (player) => 100 * usualBet(player));
