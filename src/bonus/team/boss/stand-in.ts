import { usualBet } from '../../../stand-in/economy.ts';
import { names } from '../../chips/stand-in.ts';
import { teamGame } from '../rules.server.ts';
import { prizePoolKey } from './prize-pool.ts';
import { bossRules } from './rules.server.ts';

teamGame('GlimBoss', bossRules);
teamGame('GlimBoss2', bossRules);
names(prizePoolKey, (player) => 100 * usualBet(player));
