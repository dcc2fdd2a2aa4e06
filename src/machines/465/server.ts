import { missionRules } from '../../machine/kit/missions.server.ts';
import type { ServerRules } from '../../machine/server/rules.ts';
import { settings } from './missions.ts';

const { choice, mission } = missionRules(settings);
const configTriggers = Object.entries(settings.missions).map(([id, { prize }]) => ({ triggerId: Number(id), values: [prize] }));

export const serverRules: ServerRules = {
  features: { herds: { ...choice, tell: ({ own }) => void (own['configTriggers'] = configTriggers) }, pigs: mission },
};
