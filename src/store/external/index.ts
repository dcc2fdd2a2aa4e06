import { feature } from '../../framework/feature.ts';
import { answer } from '../../runtime/bus.ts';
import { Category, logger } from '../../runtime/log.ts';
import { ExternalPayments } from './api.ts';
import { checkout } from './checkout.ts';
import { chooseMethod } from './methods.ts';

export default feature({
  always: [
    answer(ExternalPayments, { chooseMethod, checkout }),
    () => logger('ExternalPayments', Category.FEATURE).info('[ExternalPayments] is started successfully!'),
  ],
});
