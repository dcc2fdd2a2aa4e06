import { missionRules } from '../../machine/kit/missions.server.ts';
import type { ServerRules } from '../../machine/server/rules.ts';
import { link } from '../../machine/wire/config-triggers.ts';
import { modes, settings } from './missions.ts';

const { choice, mission } = missionRules(settings);
const configTriggers = modes.flatMap((mode) => [
  link('PROGRESSIVE_FEATURE', mode, 'CHECKPOINT', mode),
  link('CHECKPOINT', mode, 'MULTIPLIER', mode, settings.missions[mode]!.prize),
]);

export const serverRules: ServerRules = {
  features: { herds: { ...choice, tell: ({ own }) => void (own['configTriggers'] = configTriggers) }, pigs: mission },
};
