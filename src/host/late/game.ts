import { Category, logger } from '../../runtime/log.ts';
import { deviceInfo } from '../../startup/services/device.ts';
import { edition, env, isPhone } from '../environment.ts';
import { enterPhase } from '../phases.ts';
import { runScript } from '../script.ts';
import { configFlag, configNumber, configText, stageRoot } from './configuration.ts';

const log = logger('LoadConfig', Category.INIT);

let isStarted = false;

/** All that the game asks for is known: its own script takes over. */
export async function startGame(): Promise<void> {
  if (isStarted) return log.error('Application has already started.');
  isStarted = true;
  const { memory } = deviceInfo;
  Object.assign(app_vars, {
    mobile_platform: edition.platform,
    mobile_market: env.market,
    containerVersion: env.marketVersion,
    targetMarket: edition.device,
    applicationMembership: 3,
    is_mobile: isPhone,
    is_pwa: isPhone,
    ram_size: memory,
    is_low_performance: isPhone && memory > 0 && memory <= configNumber('config:low_performance_threshold'),
    isUserMigrationRegistrationEnabled: configFlag('mobile_user_registration:is_migration_registration_enabled'),
  });
  flash_vars.web_server_path = configText('stage_data:og_composer_url');
  log.info(`The game ${app_vars.client?.version} of ${stageRoot()} starts.`);
  enterPhase('ClientLoading');
  await runScript(`${app_vars.client?.location}/game.js`);
}
