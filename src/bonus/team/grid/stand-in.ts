import { teamGame } from '../rules.server.ts';
import { gridRules } from './rules.server.ts';

teamGame('TeamGrid', gridRules);
