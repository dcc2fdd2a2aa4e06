import { teamGame } from '../rules.stand-in.ts';
import { gridRules } from './rules.stand-in.ts';

teamGame('TeamGrid', gridRules);
