import { feature } from '../../../framework/feature.ts';
import { answer } from '../../../runtime/bus.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { MatchingSystem } from './api.ts';
import { openMatchingSystem } from './screen.ts';

const log = logger('MatchingSystemRootController', Category.FEATURE);

export default feature({
  always: [() => log.info('MatchingSystem is started successfully!'), answer(MatchingSystem, { open: openMatchingSystem })],
});
