import { missionRules } from '../../machine/kit/missions.server.ts';
import type { ServerRules } from '../../machine/server/rules.ts';
import { settings } from './missions.ts';

const { choice, mission } = missionRules(settings);

export const serverRules: ServerRules = { features: { herds: choice, pigs: mission } };
