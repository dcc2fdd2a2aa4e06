import { Category, logger } from '../../../runtime/log.ts';

export const log = logger('Dashes', Category.FEATURE);
