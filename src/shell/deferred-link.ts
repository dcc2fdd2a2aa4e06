import type { StartStep } from '../framework/start-up.ts';
import { Category, logger } from '../runtime/log.ts';
import { flag } from '../runtime/record.ts';
import { savedOnDevice } from '../runtime/settings.ts';

const log = logger('SkipHandlingDeeplinkOnFirstLoginController', Category.FEATURE);
const Launches = savedOnDevice({ HasLaunched: flag });

/** A link may lead to a store first, and wait for the app's first launch. The attribution service brings such links by itself. */
export const deferredLink: StartStep = {
  lobbyWaits: false,
  critical: false,
  run(session) {
    const launches = session.get(Launches);
    if (launches.HasLaunched) return;
    launches.HasLaunched = true;
    log.debug('Skip processing deferred app deeplinks, because current social networks do not support this feature.');
  },
};
