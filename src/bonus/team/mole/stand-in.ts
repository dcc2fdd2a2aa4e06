import { teamGame } from '../rules.stand-in.ts';
import { moleRules } from './rules.stand-in.ts';

teamGame('GardenMole', moleRules);
