import { teamGame } from '../rules.server.ts';
import { moleRules } from './rules.server.ts';

teamGame('GardenMole', moleRules);
