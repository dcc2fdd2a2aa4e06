import { missionRules } from '../../machine/kit/missions.stand-in.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { settings } from './missions.ts';

const { choice, mission } = missionRules(settings);

export const serverRules: ServerRules = { features: { herds: choice, pigs: mission } };
