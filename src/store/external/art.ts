/*
 * Names three icons as the pictures of the external payment options.
 */
import { art, icon } from '../../../assets/package.ts';

export default art('ExternalPayments', {
  pictures: { site: icon('globe-with-meridians'), bucks: icon('dollar-banknote'), phone: icon('mobile-phone') },
});
