import { art, drawing, icon } from '../../../../assets/package.ts';
import { owl } from '../../../../assets/stills/owl.ts';

export default art('Account', {
  pictures: {
    owl: drawing(320, 301, owl, { over: 16 }),
    phone: icon('mobile-phone', 170),
    key: icon('old-key', 110),
    cloud: icon('cloud', 130),
  },
});
